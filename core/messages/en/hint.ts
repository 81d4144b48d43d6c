export default {
  hint_branchesMoved: 'You can now find Parties in the bottom bar, and Godowns under Items.',
} as const;
