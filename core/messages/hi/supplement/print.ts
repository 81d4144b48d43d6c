export default {
  print_discountShort: 'छूट',
  print_finalAmount: 'कुल रकम',
  print_itemName: 'आइटम का नाम',
  print_items: 'आइटम',
  print_phoneShort: 'फ़ोन',
  print_price: 'दाम',
  print_secItemDetails: 'आइटम की अतिरिक्त जानकारी',
  print_tax: 'टैक्स',
};
