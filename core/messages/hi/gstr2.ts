export default {
  gstr2_col_billNo: 'TODO',
  gstr2_col_reverseCharge: 'TODO',
};
