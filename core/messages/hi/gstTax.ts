export default {
  gstTax_col_party: 'पार्टी',
  gstTax_col_purchaseTax: 'टैक्स दिया',
  gstTax_col_saleTax: 'टैक्स मिला',
  gstTax_totalIn: 'कुल टैक्स मिला',
  gstTax_totalOut: 'कुल टैक्स दिया',
};
