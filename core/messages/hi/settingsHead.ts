export default {
  settingsHead_app: 'ऐप',
  settingsHead_general: 'सामान्य',
  settingsHead_items: 'आइटम',
  settingsHead_parties: 'पार्टी',
  settingsHead_printing: 'प्रिंटिंग',
  settingsHead_purchases: 'खरीद',
  settingsHead_sales: 'बिक्री',
  settingsHead_tax: 'टैक्स',
};
