export default {
  gstTax_col_party: 'पार्टी',
  gstTax_col_purchaseTax: 'दिया गया टैक्स',
  gstTax_col_saleTax: 'लिया गया टैक्स',
  gstTax_totalIn: 'कुल लिया गया टैक्स',
  gstTax_totalOut: 'कुल दिया गया टैक्स',
};
