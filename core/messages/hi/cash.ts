export default {
  cash_empty: 'अभी कैश का कोई लेन-देन नहीं है।',
  cash_searchPlaceholder: 'लेन-देन खोजें',
};
