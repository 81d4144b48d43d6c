export default {
  gstRate_exempt: 'TODO',
  gstRate_col_percent: 'TODO',
  gstRate_col_taxablePurchase: 'TODO',
  gstRate_col_taxableSale: 'TODO',
  gstRate_col_taxIn: 'TODO',
  gstRate_col_taxName: 'TODO',
  gstRate_col_taxOut: 'TODO',
};
