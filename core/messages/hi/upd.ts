export default {
  upd_available: 'TODO',
  upd_countdown: 'TODO',
  upd_download: 'TODO',
  upd_later: 'TODO',
  upd_openStore: 'TODO',
  upd_required: 'TODO',
};
