export default {
  upd_available: 'Version {version} of Kelvara is available.',
  upd_countdown: 'Please update to version {version} by {date}. After that this version stops syncing.',
  upd_download: 'Download update',
  upd_later: 'Later',
  upd_openStore: 'Update in Play Store',
  upd_required:
    'This version of Kelvara is no longer supported. Update to keep syncing — bills you save now stay on this device and sync after the update.',
} as const;
