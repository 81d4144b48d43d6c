export default {
  sync_error: 'सिंक में दिक्कत है',
  sync_offline: 'इस डिवाइस पर सेव है',
  sync_pending: 'सेव है · जल्द सिंक होगा',
  sync_synced: 'सब कुछ सेव है',
  sync_syncing: 'सिंक हो रहा है…',
};
