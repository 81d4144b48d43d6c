export default {
  stockAdjust_add: 'स्टॉक बढ़ाएँ',
  stockAdjust_after: 'इसके बाद स्टॉक: {qty}',
  stockAdjust_atPrice: 'एक यूनिट का दाम',
  stockAdjust_date: 'तारीख',
  stockAdjust_dateHelp: 'जिस दिन स्टॉक बदला।',
  stockAdjust_details: 'वजह',
  stockAdjust_old: 'पुराना माल शुरुआती मात्रा में लिखें',
  stockAdjust_qtyAdd: 'कितना बढ़ाना है',
  stockAdjust_qtyHelp: 'कितना आया या गया।',
  stockAdjust_qtyReduce: 'कितना घटाना है',
  stockAdjust_reduce: 'स्टॉक घटाएँ',
};
