export default {
  terms_err_bodyLong: 'TODO',
  terms_err_titleLong: 'TODO',
  terms_err_titleRequired: 'TODO',
  terms_err_titleTaken: 'TODO',
} as const;
