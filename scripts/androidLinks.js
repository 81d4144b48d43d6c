import { withAndroidManifest } from 'expo/config-plugins';

/**
 * Lists the kinds of links that the app opens, such as "mailto", in the Android manifest. Otherwise Android hides the
 * apps that could open them.
 */
export default function withShareLinks(config) {
  return withAndroidManifest(config, ({ modResults, ...rest }) => {
    const view = (scheme) => ({
      action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
      data: [{ $: { 'android:scheme': scheme } }],
    });
    const [queries = {}] = modResults.manifest.queries ?? [];
    queries.intent = [...(queries.intent ?? []), ...['whatsapp', 'mailto', 'sms', 'tel'].map(view)];
    modResults.manifest.queries = [queries];
    return { modResults, ...rest };
  });
}
