export default {
  hint_branchesMoved: 'Parties is now in the bottom bar. Branches moved to More.',
} as const;
