export default {
  themeShort_dark: 'TODO',
  themeShort_light: 'TODO',
  themeShort_sunlight: 'TODO',
  themeShort_system: 'TODO',
};
