export default {
  stockAdjust_add: 'स्टॉक बढ़ाएँ',
  stockAdjust_atPrice: 'एक यूनिट का दाम',
  stockAdjust_date: 'तारीख',
  stockAdjust_dateHelp: 'जिस दिन स्टॉक बदला।',
  stockAdjust_details: 'वजह',
  stockAdjust_qtyHelp: 'कितना आया या गया।',
  stockAdjust_reduce: 'स्टॉक घटाएँ',
  stockAdjust_totalQty: 'कुल मात्रा',
};
