export default {
  newCompany_gstinHelp: '15 अक्षरों का जीएसटी नंबर। इसे लिखते ही राज्य अपने आप भर जाएगा।',
  newCompany_nameHelp: 'आपके बिज़नेस का नाम, जैसा बिल पर छपता है।',
  newCompany_regHelp: 'कंपोज़िशन स्कीम में आप बिल पर जीएसटी नहीं लगा सकते।',
  newCompany_stateCheck: 'देख लें कि आपकी दुकान इसी राज्य में है।',
  newCompany_stateHelp: 'जहाँ आपका बिज़नेस रजिस्टर्ड है। इसी से तय होता है कि CGST+SGST लगेगा या IGST।',
  newCompany_subtitle: 'अभी इंटरनेट ज़रूरी है। इसके बाद कुछ समय बिना इंटरनेट भी बिल बना सकते हैं।',
};
