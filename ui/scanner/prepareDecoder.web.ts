import { prepareZXingModule } from 'barcode-detector/ponyfill';

/**
 * Loads the barcode decoder's WASM file from the app itself. By default it comes from a public server, which does not
 * work offline.
 */
export function prepareDecoder() {
  const locateFile = (path: string) => (path.endsWith('.wasm') ? `/zxing/${path}` : path);
  prepareZXingModule({ overrides: { locateFile } });
}
