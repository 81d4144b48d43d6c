export default {
  prefixHint_code: "Short form of the document's name",
  prefixHint_fy: 'With the financial year',
  prefixHint_initials: "Your firm's initials",
  prefixHint_mostUsed: 'The prefix you use most',
} as const;
