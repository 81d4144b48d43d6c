export default {
  prefixes_firm: 'फ़र्म',
  prefixes_firmHelp: 'हर फ़र्म के अपने प्रीफ़िक्स होते हैं।',
  prefixes_intro: 'नंबर जिससे शुरू होता है वही प्रीफ़िक्स है, जैसे INV-25 में INV-।',
};
