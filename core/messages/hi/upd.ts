export default {
  upd_available: 'Kelvara का वर्शन {version} आ गया है।',
  upd_countdown: '{date} तक वर्शन {version} पर अपडेट कर लें। उसके बाद इस वर्शन में सिंक बंद हो जाएगा।',
  upd_download: 'अपडेट डाउनलोड करें',
  upd_later: 'बाद में',
  upd_openStore: 'Play Store में अपडेट करें',
  upd_required:
    'Kelvara का यह वर्शन अब नहीं चलता। सिंक चालू रखने के लिए ऐप अपडेट करें। तब तक आपके बिल इस डिवाइस पर सेव रहेंगे और अपडेट के बाद सिंक होंगे।',
};
