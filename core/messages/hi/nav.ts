export default {
  nav_accounting: 'अकाउंटिंग',
  nav_bankAccounts: 'बैंक खाते',
  nav_barcodeGenerator: 'बारकोड बनाएँ',
  nav_cashBank: 'कैश और बैंक',
  nav_cashInHand: 'कैश इन हैंड',
  nav_cheques: 'चेक',
  nav_itemDetails: 'आइटम की सूची',
  nav_users: 'यूज़र और रोल',
};
