export default {
  prefixes_firm: 'फ़र्म',
  prefixes_firmHelp: 'हर फ़र्म के अपने प्रीफ़िक्स होते हैं।',
  prefixes_intro: 'बिल नंबर प्रीफ़िक्स से शुरू होता है, जैसे INV-25 में INV-।',
};
