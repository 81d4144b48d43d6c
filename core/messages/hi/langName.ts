export default {
  langName_device: 'डिवाइस की भाषा',
  langName_en: 'English',
  langName_hi: 'हिंदी',
};
