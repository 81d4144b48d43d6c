export default {
  lang_en: 'English में बदलें',
  lang_hi: 'हिंदी में बदलें',
};
