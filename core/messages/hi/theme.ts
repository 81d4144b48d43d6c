export default {
  theme_dark: 'TODO',
  theme_light: 'TODO',
  theme_sunlight: 'TODO',
  theme_system: 'TODO',
};
