export default {
  docTerms_appliesTo: 'Use them on',
  docTerms_appliesToHelp:
    'Choose which types of bills offer these terms. If you choose none, all types do. They print only on bills where you pick them with “Choose saved terms”.',
  docTerms_body: 'Terms & conditions',
  docTerms_deleted: 'Deleted {title}',
  docTerms_edit: 'Edit terms & conditions',
  docTerms_emptyBody: 'Your rules for customers, like when goods can be returned.',
  docTerms_emptyTitle: 'No terms & conditions yet',
  docTerms_new: 'New terms & conditions',
  docTerms_title: 'Name',
} as const;
