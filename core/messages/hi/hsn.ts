export default {
  hsn_failed: 'HSN/SAC की सूची में अभी खोज नहीं पाए।',
  hsn_loadMore: 'और दिखाएँ',
  hsn_none: '“{q}” से कोई कोड नहीं मिला',
  hsn_offline: 'आप ऑफ़लाइन हैं। HSN/SAC कोड खुद लिखें, या ऑनलाइन होने पर फिर खोजें।',
  hsn_open: 'HSN/SAC कोड खोजें',
  hsn_search: 'कोड लिखें, या क्या बेचते हैं',
  hsn_title: 'HSN/SAC कोड खोजें',
};
