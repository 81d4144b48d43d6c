export default {
  settingAlone_roundOffTo: 'Round off to',
} as const;
