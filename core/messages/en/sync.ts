export default {
  sync_booksBehind:
    'The server has lost its newest records. They are safe on this device: go on billing. Once the owner signs in here, the server gets them back.',
  sync_booksLost:
    'The server has lost its records. They are safe on this device: go on billing. Whoever looks after the server can put a copy back.',
  sync_error: 'Sync needs attention',
  sync_offline: 'Saved on this device',
  sync_pending: 'Saved · syncs soon',
  sync_synced: 'All saved',
  sync_syncing: 'Syncing…',
} as const;
