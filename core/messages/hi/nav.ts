export default {
  nav_accounting: 'TODO',
  nav_bankAccounts: 'TODO',
  nav_cashBank: 'TODO',
  nav_cashInHand: 'TODO',
  nav_cheques: 'TODO',
  nav_itemDetails: 'TODO',
  nav_users: 'TODO',
};
