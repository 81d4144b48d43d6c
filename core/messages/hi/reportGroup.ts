export default {
  reportGroup_accounts: 'हिसाब-किताब',
  reportGroup_expenses: 'खर्च',
  reportGroup_gst: 'जीएसटी रिपोर्ट',
  reportGroup_money: 'पैसे का लेन-देन',
  reportGroup_orders: 'सेल / परचेज़ ऑर्डर',
  reportGroup_parties: 'पार्टी',
  reportGroup_purchases: 'खरीद',
  reportGroup_sales: 'बिक्री',
  reportGroup_stock: 'स्टॉक',
  reportGroup_taxes: 'टैक्स',
};
