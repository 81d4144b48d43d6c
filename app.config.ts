import type { ExpoConfig } from 'expo/config';
import { kelvara } from './core/products/kelvara.ts';

const { id, ids, app } = kelvara;
const { adaptiveIcon, adaptiveIconBackgroundColor, permissions } = app.android;

/** The Bluetooth plugin adds this one with the note that it never tells where the phone is, but not if it is there already. */
const BLUETOOTH_SCAN = 'android.permission.BLUETOOTH_SCAN';

const config: ExpoConfig = {
  name: app.displayName,
  slug: id,
  scheme: app.scheme,
  icon: app.icon,
  platforms: ['android', 'web'],
  userInterfaceStyle: 'automatic',
  web: { bundler: 'metro', output: 'single' },
  android: {
    package: ids.android,
    adaptiveIcon: { foregroundImage: adaptiveIcon, backgroundColor: adaptiveIconBackgroundColor },
    permissions: permissions.filter((name) => name !== BLUETOOTH_SCAN),
    blockedPermissions: ['SYSTEM_ALERT_WINDOW'],
  },
  plugins: [
    ['expo-router', { sitemap: false }],
    './scripts/androidLinks.js',
    './scripts/androidPlainHttp.js',
    './scripts/androidWholeCode.js',
    'expo-localization',
    'expo-secure-store',
    'expo-sharing',
    ...(app.buildPlugins ?? []).map(([name, settings]): [string, unknown] => [name, settings]),
  ],
  experiments: { chunking: { mode: 'granular' } },
};

export default config;
