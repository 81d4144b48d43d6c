export default {
  prefixHint_code: 'TODO',
  prefixHint_fy: 'TODO',
  prefixHint_initials: 'TODO',
  prefixHint_mostUsed: 'TODO',
} as const;
