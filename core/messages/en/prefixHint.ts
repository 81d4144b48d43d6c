export default {
  prefixHint_code: 'Short for the document',
  prefixHint_fy: 'With the financial year',
  prefixHint_initials: "Your firm's initials",
  prefixHint_mostUsed: 'The one you use most',
} as const;
