export default {
  gstTax_col_party: 'TODO',
  gstTax_col_purchaseTax: 'TODO',
  gstTax_col_saleTax: 'TODO',
  gstTax_totalIn: 'TODO',
  gstTax_totalOut: 'TODO',
};
