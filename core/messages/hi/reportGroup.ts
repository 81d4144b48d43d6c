export default {
  reportGroup_accounts: 'TODO',
  reportGroup_expenses: 'TODO',
  reportGroup_gst: 'TODO',
  reportGroup_money: 'TODO',
  reportGroup_orders: 'TODO',
  reportGroup_parties: 'TODO',
  reportGroup_purchases: 'TODO',
  reportGroup_sales: 'TODO',
  reportGroup_stock: 'TODO',
  reportGroup_taxes: 'TODO',
};
