export default {
  lang_code: 'en',
  lang_en: 'Switch to English',
  lang_hi: 'हिंदी में बदलें',
} as const;
