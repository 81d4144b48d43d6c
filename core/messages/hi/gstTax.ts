export default {
  gstTax_col_party: 'पार्टी',
  gstTax_col_purchaseTax: 'खरीद और खर्च पर दिया टैक्स',
  gstTax_col_saleTax: 'बिक्री पर लिया टैक्स',
  gstTax_totalIn: 'बिक्री पर लिया कुल टैक्स',
  gstTax_totalOut: 'खरीद और खर्च पर दिया कुल टैक्स',
};
