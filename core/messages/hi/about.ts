export default {
  about_device: 'TODO',
  about_platform: 'TODO',
  about_sync: 'TODO',
  about_version: 'TODO',
};
