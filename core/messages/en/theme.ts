export default {
  theme_dark: 'Dark theme',
  theme_light: 'Light theme',
  theme_sunlight: 'Sunlight (high contrast)',
  theme_system: 'Match device theme',
} as const;
