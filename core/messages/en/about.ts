export default {
  about_device: 'Device ID',
  about_platform: 'Running on',
  about_sync: 'Sync',
  about_version: 'App version',
} as const;
