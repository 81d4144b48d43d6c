export default {
  firstSync_applying: 'आपका डेटा तैयार हो रहा है…',
  firstSync_body: 'आइटम, स्टॉक और सेटिंग डाउनलोड हो रही हैं…',
  firstSync_full: 'इस डिवाइस की स्टोरेज भर गई है। थोड़ी जगह खाली करें, फिर ऐप अपने आप चलने लगेगा।',
  firstSync_once: 'ऐसा सिर्फ़ पहली बार होता है। इसके बाद ऐप ऑफ़लाइन भी चलता है।',
  firstSync_percent: '{percent}%',
  firstSync_title: 'इस डिवाइस पर {company} तैयार हो रही है',
  firstSync_waiting: 'इंटरनेट का इंतज़ार है। इंटरनेट आते ही बाकी काम अपने आप पूरा होगा।',
};
