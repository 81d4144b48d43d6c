export default {
  themeShort_dark: 'डार्क',
  themeShort_light: 'लाइट',
  themeShort_sunlight: 'तेज़ धूप',
  themeShort_system: 'ऑटो',
};
