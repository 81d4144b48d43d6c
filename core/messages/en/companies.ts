export default {
  companies_current: 'Current',
  companies_empty: 'No business yet',
  companies_emptyBody: 'Add your first business to start billing.',
  companies_removed: 'You were removed from {company}. If this is a mistake, ask the owner to add you again.',
  companies_removedUnsent:
    '{count, plural, one {# entry} other {# entries}} on this device {count, plural, one {has} other {have}} not synced. {count, plural, one {It} other {They}} will sync if the owner adds you again.',
  companies_removedWhileTyping:
    "You were removed from {company}. You can still read what you typed, but you can't save it.",
  companies_subtitle: 'Pick which business to work in on this device.',
  companies_title: 'Choose a business',
} as const;
