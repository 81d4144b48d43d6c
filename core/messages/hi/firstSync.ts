export default {
  firstSync_applying: 'हिसाब-किताब तैयार हो रहा है…',
  firstSync_body: 'आइटम, स्टॉक और सेटिंग डाउनलोड हो रही हैं…',
  firstSync_full: 'इस डिवाइस में हिसाब-किताब के लिए जगह नहीं बची। थोड़ी जगह खाली करें, बाकी काम अपने आप पूरा होगा।',
  firstSync_once: 'ऐसा बस पहली बार होता है। इसके बाद ऐप ऑफ़लाइन भी चलता है।',
  firstSync_percent: '{percent}%',
  firstSync_title: '{company} को इस डिवाइस पर तैयार कर रहे हैं',
  firstSync_waiting: 'इंटरनेट का इंतज़ार है। आते ही बाकी काम अपने आप पूरा होगा।',
};
