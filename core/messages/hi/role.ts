export default {
  role_accountant: 'TODO',
  role_accountant_edit: 'TODO',
  role_biller: 'TODO',
  role_biller_salesman: 'TODO',
  role_custom: 'TODO',
  role_field_salesman: 'TODO',
  role_owner: 'TODO',
  role_salesman: 'TODO',
  role_secondary_admin: 'TODO',
  role_stock_keeper: 'TODO',
};
