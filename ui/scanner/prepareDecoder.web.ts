import { prepareZXingModule } from 'barcode-detector/ponyfill';

/** The decoder's binary ships with the app: without this it is fetched from a public server, and never offline. */
export function prepareDecoder() {
  const locateFile = (path: string) => (path.endsWith('.wasm') ? `/zxing/${path}` : path);
  prepareZXingModule({ overrides: { locateFile } });
}
