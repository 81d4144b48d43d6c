export default {
  perm_assistant_use: 'वॉइस असिस्टेंट',
};
