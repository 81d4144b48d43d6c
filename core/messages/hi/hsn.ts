export default {
  hsn_failed: 'TODO',
  hsn_loadMore: 'TODO',
  hsn_none: 'TODO',
  hsn_offline: 'TODO',
  hsn_open: 'TODO',
  hsn_search: 'TODO',
  hsn_title: 'TODO',
};
