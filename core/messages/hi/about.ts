export default {
  about_device: 'डिवाइस ID',
  about_platform: 'किस पर चल रहा है',
  about_sync: 'सिंक',
  about_version: 'ऐप का वर्शन',
};
