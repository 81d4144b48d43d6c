export default {
  items_allGodowns: 'सभी गोदाम',
  items_available: 'बेचने के लिए',
  items_cfYes: 'हाँ',
  items_godownIs: 'गोदाम: {name}',
  items_reserved: 'अलग रखा',
  items_reservedCol: 'अलग रखा',
  items_stockQty: 'स्टॉक की मात्रा',
  items_stockValue: 'स्टॉक की कीमत',
  items_stockValueHint: 'यह स्टॉक आपको कितने का पड़ा',
};
