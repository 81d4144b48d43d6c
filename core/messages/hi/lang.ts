export default {
  lang_code: 'hi',
  lang_en: 'English में बदलें',
  lang_hi: 'हिंदी में बदलें',
};
