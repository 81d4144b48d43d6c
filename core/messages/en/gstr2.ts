export default {
  gstr2_col_billNo: 'Bill No.',
  gstr2_col_reverseCharge: 'Reverse Charge',
} as const;
