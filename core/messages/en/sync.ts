export default {
  sync_booksBehind:
    'The server has lost its latest entries, but they are safe on this device. You can keep billing. To restore the server, the owner must sign in on this device.',
  sync_booksLost:
    'The server has lost your data, but it is safe on this device. You can keep billing. Ask the person who manages your server to restore a backup.',
  sync_error: 'Sync needs attention',
  sync_offline: 'Saved on this device',
  sync_pending: 'Saved · syncs soon',
  sync_synced: 'All saved',
  sync_syncing: 'Syncing…',
} as const;
