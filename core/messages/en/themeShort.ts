export default {
  themeShort_dark: 'Dark',
  themeShort_light: 'Light',
  themeShort_sunlight: 'Sunlight',
  themeShort_system: 'Auto',
} as const;
