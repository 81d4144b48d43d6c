export default {
  prefix_add: 'जोड़ें',
  prefix_delete: '{prefix} को हटाएँ',
  prefix_err_chars: 'सिर्फ़ अंग्रेज़ी के अक्षर, अंक, / और -',
  prefix_err_long: 'ज़्यादा से ज़्यादा 8 अक्षर',
  prefix_err_required: 'प्रीफ़िक्स लिखें',
  prefix_err_taken: 'यह प्रीफ़िक्स सूची में पहले से है',
  prefix_none: 'कोई नहीं',
  prefix_own: 'आपका अपना प्रीफ़िक्स',
  prefix_ownHelp: 'ज़्यादा से ज़्यादा 8 अंग्रेज़ी अक्षर, अंक, “/” या “-”। INV- लिखेंगे, तो बिल नंबर INV-25 जैसा बनेगा।',
  prefix_typeHelp: 'नए नंबर आपके चुने हुए प्रीफ़िक्स से शुरू होंगे। पुराने नंबर नहीं बदलेंगे।',
};
