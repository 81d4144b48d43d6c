export default {
  cfType_checkbox: 'हाँ / नहीं',
  cfType_date: 'तारीख',
  cfType_number: 'संख्या',
  cfType_select: 'ऑप्शन की सूची',
  cfType_text: 'टेक्स्ट',
};
