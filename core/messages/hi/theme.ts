export default {
  theme_dark: 'डार्क थीम',
  theme_light: 'लाइट थीम',
  theme_sunlight: 'तेज़ धूप (गहरे, साफ़ अक्षर)',
  theme_system: 'डिवाइस जैसी थीम',
};
