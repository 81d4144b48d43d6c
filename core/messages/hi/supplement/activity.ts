export default {
  activity_fromImport: 'Vyapar का इंपोर्ट',
};
