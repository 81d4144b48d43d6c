export default {
  theme_dark: 'डार्क थीम',
  theme_light: 'लाइट थीम',
  theme_sunlight: 'धूप वाली थीम (तेज़ रोशनी में साफ़ दिखे)',
  theme_system: 'डिवाइस जैसी थीम',
};
