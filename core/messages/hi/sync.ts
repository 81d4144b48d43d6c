export default {
  sync_error: 'TODO',
  sync_offline: 'TODO',
  sync_pending: 'TODO',
  sync_synced: 'TODO',
  sync_syncing: 'TODO',
};
