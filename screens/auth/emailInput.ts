/** Props of a text field for an email address: they choose the right keyboard and let the system fill it in. */
export const emailInput = {
  inputMode: 'email',
  autoCapitalize: 'none',
  autoCorrect: false,
  autoComplete: 'email',
  textContentType: 'emailAddress',
} as const;
