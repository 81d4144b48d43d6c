export default {
  hint_branchesMoved: 'Parties are now in the main menu, and Godowns are under Items.',
} as const;
