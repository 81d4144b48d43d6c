import { AndroidConfig, withAndroidManifest } from 'expo/config-plugins';

/**
 * Allows a released Android app to use plain HTTP if its service has no HTTPS address, such as a local one. Android
 * blocks plain HTTP by default.
 */
export default function withPlainHttp(config) {
  // An app that was built without an address uses a local service.
  const plain = !config.extra?.apiUrl?.startsWith('https:');
  return withAndroidManifest(config, ({ modResults, ...rest }) => {
    AndroidConfig.Manifest.getMainApplicationOrThrow(modResults).$['android:usesCleartextTraffic'] = `${plain}`;
    return { modResults, ...rest };
  });
}
