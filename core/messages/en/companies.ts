export default {
  companies_current: 'Current',
  companies_empty: 'No business yet',
  companies_emptyBody: 'Add your first business to start billing.',
  companies_removed: 'You were removed from {company}. If you still work there, ask its owner to add you again.',
  companies_removedWhileTyping:
    'You were removed from {company}. What you were typing can be read until you close it, but not saved.',
  companies_subtitle: 'Pick which business to work in on this device.',
  companies_title: 'Choose a business',
} as const;
