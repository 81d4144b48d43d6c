export default {
  hint_branchesMoved: 'TODO',
};
