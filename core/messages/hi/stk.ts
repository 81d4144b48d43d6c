export default {
  stk_lowStockAsk: 'फिर भी यह बिल सेव करना है?',
  stk_lowStockBody: 'इस बिल के बाद इन आइटम का स्टॉक आपकी तय सीमा से कम रह जाएगा:',
  stk_lowStockDontShow: 'किसी को भी कम स्टॉक की चेतावनी न दिखाएँ',
  stk_lowStockDontShowMe: 'ऐप बंद होने तक मुझे यह चेतावनी न दिखाएँ',
  stk_lowStockNo: 'नहीं, रहने दें',
  stk_lowStockTitle: 'कम स्टॉक',
  stk_lowStockYes: 'हाँ, सेव करें',
};
