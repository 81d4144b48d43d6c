export default {
  prefixHint_code: 'Short for the type, like INV for invoice',
  prefixHint_fy: 'Adds the financial year to the number',
  prefixHint_initials: "Your firm's initials",
  prefixHint_mostUsed: 'The prefix you use most',
} as const;
