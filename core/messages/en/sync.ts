export default {
  sync_error: 'Sync needs attention',
  sync_offline: 'Saved on this device',
  sync_pending: 'Saved · syncs soon',
  sync_synced: 'All saved',
  sync_syncing: 'Syncing…',
} as const;
