export default {
  prefixHint_code: 'A short code, like INV for invoice',
  prefixHint_fy: 'Contains the financial year, so change the prefix every year.',
  prefixHint_initials: "Your firm's initials",
  prefixHint_mostUsed: 'You already use this prefix',
} as const;
