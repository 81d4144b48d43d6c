export default {
  docTerms_appliesTo: 'TODO',
  docTerms_appliesToHelp: 'TODO',
  docTerms_body: 'TODO',
  docTerms_deleted: 'Deleted {title}',
  docTerms_edit: 'TODO',
  docTerms_emptyBody: 'TODO',
  docTerms_emptyTitle: 'TODO',
  docTerms_new: 'TODO',
  docTerms_title: 'TODO',
} as const;
