export default {
  roleDesc_accountant: 'Sees all books and reports and can export them. Changes nothing.',
  roleDesc_accountant_edit:
    'Sees all books and reports. Can also add accounts, set their opening balances, cancel or correct bills and lock periods.',
  roleDesc_biller: 'Counter billing: sale invoices, payments and printing. Cannot see purchase prices or profit.',
  roleDesc_biller_salesman: 'Biller and Salesman together, for a shop where one person does both.',
  roleDesc_field_salesman: 'A salesman working on the phone: books orders and collects payments.',
  roleDesc_owner: 'Everything, including deleting the company and changing the owner.',
  roleDesc_salesman:
    'Wins the order: estimates, sale orders and challans, adds parties, collects payments. No invoices.',
  roleDesc_secondary_admin: 'Everything except deleting the company or changing the owner.',
  roleDesc_stock_keeper:
    'The godown: goods received, stock adjustments and transfers, stock reports. No sales or money.',
} as const;
