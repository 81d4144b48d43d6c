import { withAndroidManifest } from 'expo/config-plugins';

/** Android hides other apps unless the manifest names what the app wants to open. */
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
