export default {
  hint_branchesMoved: 'Parties is now in the bottom bar. Godowns are under Items.',
} as const;
