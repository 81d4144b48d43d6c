export default {
  docTerms_appliesTo: 'कहाँ इस्तेमाल करें',
  docTerms_appliesToHelp:
    'चुनें कि ये शर्तें किस तरह के बिल में मिलें। कुछ न चुनें, तो हर तरह के बिल में मिलेंगी। ये सिर्फ़ उन बिलों पर छपती हैं, जिनमें आप इन्हें “सेव की हुई शर्तें चुनें” से जोड़ते हैं।',
  docTerms_body: 'नियम और शर्तें',
  docTerms_deleted: '{title} को हटा दिया गया',
  docTerms_edit: 'नियम और शर्तें बदलें',
  docTerms_emptyBody: 'ग्राहकों के लिए आपके नियम, जैसे माल कब तक वापस हो सकता है।',
  docTerms_emptyTitle: 'अभी नियम और शर्तें नहीं लिखी हैं',
  docTerms_new: 'नए नियम और शर्तें',
  docTerms_title: 'नाम',
};
