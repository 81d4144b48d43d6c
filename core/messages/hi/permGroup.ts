export default {
  permGroup_accounts: 'अकाउंटिंग',
  permGroup_cashbank: 'कैश और बैंक',
  permGroup_company: 'कंपनी',
  permGroup_items: 'आइटम और स्टॉक',
  permGroup_parties: 'पार्टी',
  permGroup_purchases: 'खरीद',
  permGroup_reports: 'रिपोर्ट',
  permGroup_sales: 'बिक्री',
};
