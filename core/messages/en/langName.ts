export default {
  langName_device: 'Device language',
  langName_en: 'English',
  langName_hi: 'हिंदी',
} as const;
