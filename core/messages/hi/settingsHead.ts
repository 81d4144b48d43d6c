export default {
  settingsHead_app: 'TODO',
  settingsHead_general: 'TODO',
  settingsHead_items: 'TODO',
  settingsHead_parties: 'TODO',
  settingsHead_printing: 'TODO',
  settingsHead_purchases: 'TODO',
  settingsHead_sales: 'TODO',
  settingsHead_tax: 'TODO',
};
