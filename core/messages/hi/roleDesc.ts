export default {
  roleDesc_accountant: 'TODO',
  roleDesc_accountant_edit: 'TODO',
  roleDesc_biller: 'TODO',
  roleDesc_biller_salesman: 'TODO',
  roleDesc_field_salesman: 'TODO',
  roleDesc_owner: 'TODO',
  roleDesc_salesman: 'TODO',
  roleDesc_secondary_admin: 'TODO',
  roleDesc_stock_keeper: 'TODO',
};
