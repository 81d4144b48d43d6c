export default {
  palette_preferences: 'TODO',
};
