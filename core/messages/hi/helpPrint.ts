export default {
  helpPrint_afterSave: 'बिल सेव होते ही यह डिवाइस क्या करे।',
  helpPrint_defaultPrinter: 'प्रिंट बटन दबाने पर यही प्रिंटर छापेगा।',
  helpPrint_itemColumns: 'कॉलम चालू या बंद करें, उन्हें अपना नाम दें और उनका क्रम बदलें।',
  helpPrint_logo: 'आपके बिल पर सबसे ऊपर छपता है।',
  helpPrint_signature: 'आपके बिल पर सबसे नीचे छपता है।',
  helpPrint_skipPreview: 'बिल सीधे प्रिंटर पर जाएगा। प्रीव्यू बिल के मेनू से अब भी खुलेगा।',
};
