export default {
  platform_android: 'Android',
  platform_desktop: 'Desktop app',
  platform_electron: 'Desktop app',
  platform_ios: 'iPhone / iPad',
  platform_web: 'Web browser',
} as const;
