import { prepareZXingModule } from 'barcode-detector/ponyfill';
/** The decoder's binary ships with the app: without this it is fetched from a public CDN. */
export function prepareScanner() {
  prepareZXingModule({
    overrides: { locateFile: (path: string) => (path.endsWith('.wasm') ? `/zxing/${path}` : path) },
  });
}
