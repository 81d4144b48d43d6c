export default {
  prefixHint_code: 'Short for the type, like INV for invoice',
  prefixHint_fy: 'This financial year. Change the prefix next year.',
  prefixHint_initials: "Your firm's initials",
  prefixHint_mostUsed: 'You already use this prefix',
} as const;
