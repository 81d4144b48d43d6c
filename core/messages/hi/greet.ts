export default {
  greet_afternoon: 'नमस्ते, {name}',
  greet_evening: 'गुड ईवनिंग, {name}',
  greet_morning: 'गुड मॉर्निंग, {name}',
};
