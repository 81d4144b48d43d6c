export default {
  palette_preferences: 'Preferences',
} as const;
