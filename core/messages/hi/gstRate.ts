export default {
  gstRate_col_percent: 'टैक्स रेट',
  gstRate_col_taxIn: 'टैक्स मिला',
  gstRate_col_taxName: 'टैक्स का नाम',
  gstRate_col_taxOut: 'टैक्स दिया',
  gstRate_col_taxablePurchase: 'टैक्स योग्य खरीद',
  gstRate_col_taxableSale: 'टैक्स योग्य बिक्री',
  gstRate_exempt: 'टैक्स से छूट',
};
