export default {
  gstr2_col_billNo: 'बिल नंबर',
  gstr2_col_reverseCharge: 'रिवर्स चार्ज',
};
