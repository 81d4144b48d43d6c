export default {
  platform_android: 'Android',
  platform_desktop: 'TODO',
  platform_ios: 'iPhone / iPad',
  platform_web: 'Web browser',
} as const;
