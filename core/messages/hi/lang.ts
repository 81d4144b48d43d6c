export default {
  lang_en: 'TODO',
  lang_hi: 'TODO',
};
