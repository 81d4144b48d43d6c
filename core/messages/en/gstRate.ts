export default {
  gstRate_col_percent: 'Tax Rate',
  gstRate_col_taxIn: 'Tax Collected',
  gstRate_col_taxName: 'Tax Name',
  gstRate_col_taxOut: 'Tax Paid',
  gstRate_col_taxablePurchase: 'Taxable Purchases',
  gstRate_col_taxableSale: 'Taxable Sales',
  gstRate_exempt: 'Exempt',
} as const;
