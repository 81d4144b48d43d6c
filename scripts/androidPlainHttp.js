import { AndroidConfig, withAndroidManifest } from 'expo/config-plugins';

/** A released Android app reaches a service over plain HTTP, as a local one speaks it, only if its manifest says so. */
export default function withPlainHttp(config) {
  // Built without an address, the app asks a local service.
  const plain = !config.extra?.apiUrl?.startsWith('https:');
  return withAndroidManifest(config, ({ modResults, ...rest }) => {
    AndroidConfig.Manifest.getMainApplicationOrThrow(modResults).$['android:usesCleartextTraffic'] = `${plain}`;
    return { modResults, ...rest };
  });
}
