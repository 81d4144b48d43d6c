export default {
  permGroup_accounts: 'TODO',
  permGroup_cashbank: 'TODO',
  permGroup_company: 'TODO',
  permGroup_items: 'TODO',
  permGroup_parties: 'TODO',
  permGroup_purchases: 'TODO',
  permGroup_reports: 'TODO',
  permGroup_sales: 'TODO',
};
