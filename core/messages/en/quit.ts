export default {
  quit_dontAsk: "Don't ask again",
  quit_message: 'Syncing stops until you open the app again.',
  quit_quit: 'Quit',
  quit_title: 'Quit the app?',
  quit_unsavedForms:
    '{count, plural, one {You have # unsaved form. Its changes will be lost.} other {You have # unsaved forms. Their changes will be lost.}}',
  quit_unsyncedBills:
    '{count, plural, one {# bill is not synced yet. It is safe on this device.} other {# bills are not synced yet. They are safe on this device.}}',
  quit_unsyncedChanges: 'Some changes are not synced yet. They are safe on this device.',
} as const;
