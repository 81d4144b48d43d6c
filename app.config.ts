import type { ExpoConfig } from 'expo/config';
import { kelvara } from './core/products/kelvara.ts';

const { id, ids, app } = kelvara;
const { adaptiveIcon, adaptiveIconBackgroundColor, permissions } = app.android;

/**
 * The Bluetooth plugin adds this permission with the flag "neverForLocation". If the permission is listed already, the
 * plugin leaves it without the flag, and Android finds printers only for apps that may know the phone's location.
 */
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
