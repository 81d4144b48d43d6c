export default {
  docTerms_appliesTo: 'Use them on',
  docTerms_appliesToHelp: 'Choose none to offer them on every document.',
  docTerms_body: 'Terms & conditions',
  docTerms_deleted: 'Deleted {title}',
  docTerms_edit: 'Edit terms',
  docTerms_emptyBody: 'Write your terms once, such as those for returns, and they are ready for every bill.',
  docTerms_emptyTitle: 'No terms yet',
  docTerms_new: 'New terms',
  docTerms_title: 'Name',
} as const;
