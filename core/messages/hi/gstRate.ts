export default {
  gstRate_col_percent: 'टैक्स रेट',
  gstRate_col_taxIn: 'बिक्री पर लिया टैक्स',
  gstRate_col_taxName: 'टैक्स का नाम',
  gstRate_col_taxOut: 'खरीद और खर्च पर दिया टैक्स',
  gstRate_col_taxablePurchase: 'टैक्सेबल खरीद',
  gstRate_col_taxableSale: 'टैक्सेबल बिक्री',
  gstRate_exempt: 'एग्ज़ेम्प्ट',
};
