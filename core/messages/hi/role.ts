export default {
  role_accountant: 'CA / अकाउंटेंट',
  role_accountant_edit: 'CA / अकाउंटेंट (बदल भी सकते हैं)',
  role_biller: 'बिलर',
  role_biller_salesman: 'बिलर और सेल्समैन',
  role_custom: 'अपना बनाया रोल',
  role_field_salesman: 'फ़ील्ड सेल्समैन',
  role_owner: 'मालिक',
  role_salesman: 'सेल्समैन',
  role_secondary_admin: 'दूसरा एडमिन',
  role_stock_keeper: 'स्टॉक कीपर',
};
