export default {
  reportGroup_accounts: 'Accounts',
  reportGroup_expenses: 'Expense',
  reportGroup_gst: 'GST reports',
  reportGroup_money: 'Money in & out',
  reportGroup_orders: 'Sale/ Purchase Order',
  reportGroup_parties: 'Parties',
  reportGroup_purchases: 'Purchases',
  reportGroup_sales: 'Sales',
  reportGroup_stock: 'Stock',
  reportGroup_taxes: 'Taxes',
} as const;
