export default {
  perm_assistant_use: 'बोलने वाला असिस्टेंट',
};
