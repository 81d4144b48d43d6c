export default {
  prefix_add: 'TODO',
  prefix_delete: 'TODO',
  prefix_none: 'None',
  prefix_own: 'TODO',
  prefix_ownHelp: 'TODO',
  prefix_typeHelp: 'TODO',
  prefix_err_chars: 'Letters, digits, / and - only',
  prefix_err_long: 'Up to 8 characters',
  prefix_err_required: 'Enter a prefix',
  prefix_err_taken: 'This prefix is already in the list',
} as const;
