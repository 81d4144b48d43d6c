export default {
  greet_afternoon: 'TODO',
  greet_evening: 'TODO',
  greet_morning: 'TODO',
};
