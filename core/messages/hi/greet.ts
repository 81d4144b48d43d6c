export default {
  greet_afternoon: 'नमस्ते, {name}',
  greet_evening: 'शुभ संध्या, {name}',
  greet_morning: 'सुप्रभात, {name}',
};
