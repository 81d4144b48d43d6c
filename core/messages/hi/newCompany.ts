export default {
  newCompany_gstinHelp: '15 अक्षरों का जीएसटी नंबर। इसे लिखते ही राज्य अपने आप भर जाएगा।',
  newCompany_nameHelp: 'आपके बिज़नेस का नाम, जैसा बिल पर छपना चाहिए।',
  newCompany_regHelp: 'कंपोज़िशन में हों, तो बिल पर जीएसटी नहीं लगा सकते।',
  newCompany_stateCheck: 'क्या आपकी दुकान इसी राज्य में है? नहीं तो उसका राज्य चुनें।',
  newCompany_stateHelp: 'जहाँ आपका बिज़नेस रजिस्टर्ड है। इसी से तय होता है कि CGST+SGST लगेगा या IGST।',
  newCompany_subtitle: 'अभी इंटरनेट चाहिए। बाद में कुछ देर उसके बिना भी काम चलता है।',
};
