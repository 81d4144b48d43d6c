export default {
  prefix_add: 'जोड़ें',
  prefix_delete: '{prefix} को हटाएँ',
  prefix_none: 'कोई नहीं',
  prefix_own: 'आपका अपना प्रीफ़िक्स',
  prefix_ownHelp: 'ज़्यादा से ज़्यादा 8 अंग्रेज़ी अक्षर, अंक, / या -। यह नंबर के ठीक पहले लगता है: INV- से INV-25 बनता है।',
  prefix_typeHelp: 'नए नंबर उसी से शुरू होंगे जिसे आप चुनेंगे। पुराने जैसे हैं वैसे ही रहेंगे।',
  prefix_err_taken: 'यह प्रीफ़िक्स सूची में पहले से है',
};
