export default {
  langName_device: 'फ़ोन की भाषा',
  langName_en: 'English',
  langName_hi: 'हिंदी',
};
