export default {
  terms_err_bodyLong: '2000 अक्षर से ज़्यादा न लिखें',
  terms_err_titleLong: 'नाम बहुत लंबा है। छोटा नाम लिखें।',
  terms_err_titleRequired: 'नाम लिखें',
  terms_err_titleTaken: 'यह नाम सूची में पहले से है',
};
