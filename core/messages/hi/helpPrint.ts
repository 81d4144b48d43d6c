export default {
  helpPrint_afterSave: 'बिल सेव होने के बाद ऐप क्या करे।',
  helpPrint_defaultPrinter: 'जिस प्रिंटर से आप आम तौर पर बिल छापते हैं।',
  helpPrint_itemColumns: 'चुनें कि कौन से कॉलम छपें, उनके नाम क्या हों और क्रम क्या रहे।',
  helpPrint_logo: 'आपका लोगो, बिल पर सबसे ऊपर छापने के लिए।',
  helpPrint_signature: 'A4, A5 और Letter साइज़ के बिल पर छापने के लिए आपके साइन।',
  helpPrint_skipPreview: '“प्रिंट करें” से तुरंत प्रिंट होगा। “प्रीव्यू” और “शेयर करें” पहले पेज दिखाएँगे।',
};
