export default {
  platform_android: 'TODO',
  platform_desktop: 'TODO',
  platform_ios: 'TODO',
  platform_web: 'TODO',
};
