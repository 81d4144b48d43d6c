export default {
  langName_device: 'TODO',
  langName_en: 'TODO',
  langName_hi: 'TODO',
};
