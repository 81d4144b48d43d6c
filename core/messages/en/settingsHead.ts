export default {
  settingsHead_app: 'App',
  settingsHead_general: 'General',
  settingsHead_items: 'Items',
  settingsHead_parties: 'Parties',
  settingsHead_printing: 'Printing',
  settingsHead_purchases: 'Purchases',
  settingsHead_sales: 'Sales',
  settingsHead_tax: 'Tax',
} as const;
