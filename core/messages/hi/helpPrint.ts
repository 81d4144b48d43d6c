export default {
  helpPrint_afterSave: 'बिल सेव होने के बाद यह डिवाइस क्या करे।',
  helpPrint_defaultPrinter: '“प्रिंट करें” बटन इसी प्रिंटर पर छापता है।',
  helpPrint_itemColumns: 'चुनें कि कौन से कॉलम छपें, उनके नाम क्या हों और क्रम क्या रहे।',
  helpPrint_logo: 'बिल पर सबसे ऊपर छपता है।',
  helpPrint_signature: 'बिल पर सबसे नीचे छपता है।',
  helpPrint_skipPreview: '“प्रिंट करें” दबाते ही बिल छप जाता है।',
};
