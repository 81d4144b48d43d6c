export default {
  gstTax_col_party: 'Party',
  gstTax_col_purchaseTax: 'Tax Paid',
  gstTax_col_saleTax: 'Tax Collected',
  gstTax_totalIn: 'Total Tax Collected',
  gstTax_totalOut: 'Total Tax Paid',
} as const;
