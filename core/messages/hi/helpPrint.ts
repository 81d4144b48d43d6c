export default {
  helpPrint_afterSave: 'बिल सेव होने के बाद यह डिवाइस क्या करेगा।',
  helpPrint_defaultPrinter: '“प्रिंट करें” दबाने पर इसी प्रिंटर से छपेगा।',
  helpPrint_itemColumns: 'चुनें कि कौन से कॉलम छपें, उनके नाम क्या हों और क्रम क्या रहे।',
  helpPrint_logo: 'आपका लोगो बिल पर सबसे ऊपर छपता है।',
  helpPrint_signature: 'आपके साइन बिल पर सबसे नीचे छपते हैं।',
  helpPrint_skipPreview: 'बिल बिना प्रीव्यू के सीधे छपता है।',
};
