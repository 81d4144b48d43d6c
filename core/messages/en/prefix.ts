export default {
  prefix_add: 'Add',
  prefix_delete: 'Delete {prefix}',
  prefix_err_chars: 'Letters, digits, / and - only',
  prefix_err_long: 'Up to 8 characters',
  prefix_err_required: 'Enter a prefix',
  prefix_err_taken: 'This prefix is already in the list',
  prefix_none: 'None',
  prefix_own: 'Your own prefix',
  prefix_ownHelp: 'Up to 8 letters, digits, / or -. For example, INV- gives bill numbers like INV-25.',
  prefix_typeHelp: 'New numbers will start with the prefix you choose. Old numbers do not change.',
} as const;
