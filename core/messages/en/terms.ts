export default {
  terms_err_bodyLong: 'Use at most 2000 characters',
  terms_err_titleLong: 'This name is too long. Use a shorter one.',
  terms_err_titleRequired: 'Enter a name',
  terms_err_titleTaken: 'This name is already in the list',
} as const;
