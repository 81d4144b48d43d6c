export default {
  langName_device: 'डिवाइस वाली',
  langName_en: 'English',
  langName_hi: 'हिंदी',
};
