export default {
  role_accountant: 'CA / Accountant',
  role_accountant_edit: 'CA / Accountant (edit access)',
  role_biller: 'Biller',
  role_biller_salesman: 'Biller & Salesman',
  role_custom: 'Custom role',
  role_field_salesman: 'Field Salesman',
  role_owner: 'Owner',
  role_salesman: 'Salesman',
  role_secondary_admin: 'Secondary Admin',
  role_stock_keeper: 'Stock Keeper',
} as const;
