export default {
  prefixes_firm: 'फ़र्म',
  prefixes_firmHelp: 'हर फ़र्म के अपने प्रीफ़िक्स होते हैं।',
  prefixes_intro: 'प्रीफ़िक्स बिल नंबर के शुरू का हिस्सा है, जैसे INV-25 में “INV-”।',
};
