import { withGradleProperties } from 'expo/config-plugins';

const MINIFY = 'android.enableMinifyInReleaseBuilds';

/**
 * Switches minifying off, because it breaks a release build: the library for network printers names Java classes that
 * Android does not have.
 */
export default function withWholeCode(config) {
  return withGradleProperties(config, ({ modResults, ...rest }) => ({
    ...rest,
    modResults: [...modResults.filter(({ key }) => key !== MINIFY), { type: 'property', key: MINIFY, value: 'false' }],
  }));
}
