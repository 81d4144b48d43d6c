export default {
  gstr3b_col_cess: 'TODO',
  gstr3b_col_cgst: 'TODO',
  gstr3b_col_details: 'TODO',
  gstr3b_col_igst: 'TODO',
  gstr3b_col_nature: 'TODO',
  gstr3b_col_sgst: 'TODO',
  gstr3b_col_taxable: 'TODO',
  gstr3b_sec_interState: 'TODO',
  gstr3b_sec_inward: 'TODO',
  gstr3b_sec_itc: 'TODO',
  gstr3b_sec_outward: 'TODO',
};
