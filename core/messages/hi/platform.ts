export default {
  platform_android: 'Android',
  platform_desktop: 'डेस्कटॉप ऐप',
  platform_electron: 'डेस्कटॉप ऐप',
  platform_ios: 'iPhone / iPad',
  platform_web: 'वेब ब्राउज़र',
};
