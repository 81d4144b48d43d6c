export default {
  docTerms_appliesTo: 'Use them on',
  docTerms_appliesToHelp: 'If you choose none, you can use these terms on every document.',
  docTerms_body: 'Terms & conditions',
  docTerms_deleted: 'Deleted {title}',
  docTerms_edit: 'Edit terms',
  docTerms_emptyBody: 'Write your terms once, like your return policy, and choose them on any bill.',
  docTerms_emptyTitle: 'No terms yet',
  docTerms_new: 'New terms',
  docTerms_title: 'Name',
} as const;
