export default {
  greet_afternoon: 'Good afternoon, {name}',
  greet_evening: 'Good evening, {name}',
  greet_morning: 'Good morning, {name}',
} as const;
