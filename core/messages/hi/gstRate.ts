export default {
  gstRate_col_percent: 'टैक्स रेट',
  gstRate_col_taxIn: 'लिया गया टैक्स',
  gstRate_col_taxName: 'टैक्स का नाम',
  gstRate_col_taxOut: 'दिया गया टैक्स',
  gstRate_col_taxablePurchase: 'टैक्स योग्य खरीद',
  gstRate_col_taxableSale: 'टैक्स योग्य बिक्री',
  gstRate_exempt: 'टैक्स से छूट',
};
