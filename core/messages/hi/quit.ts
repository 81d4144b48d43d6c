export default {
  quit_dontAsk: 'TODO',
  quit_message: 'TODO',
  quit_quit: 'TODO',
  quit_title: 'TODO',
  quit_unsavedForms: 'TODO',
  quit_unsyncedBills: 'TODO',
  quit_unsyncedChanges: 'TODO',
};
