export default {
  palette_preferences: 'आपकी पसंद',
};
