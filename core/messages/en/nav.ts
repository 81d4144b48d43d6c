export default {
  nav_accounting: 'Accounting',
  nav_bankAccounts: 'Bank Accounts',
  nav_barcodeGenerator: 'Barcode Generator',
  nav_cashBank: 'Cash & Bank',
  nav_cashInHand: 'Cash In Hand',
  nav_cheques: 'Cheques',
  nav_itemDetails: 'Item List',
  nav_users: 'Users & roles',
} as const;
