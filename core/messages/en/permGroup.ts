export default {
  permGroup_accounts: 'Accounts',
  permGroup_cashbank: 'Cash & Bank',
  permGroup_company: 'Company',
  permGroup_items: 'Items & stock',
  permGroup_parties: 'Parties',
  permGroup_purchases: 'Purchases',
  permGroup_reports: 'Reports',
  permGroup_sales: 'Sales',
} as const;
