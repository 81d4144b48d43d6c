import type { KeyValueStore } from '@/core/device/platform';
import { readJson } from '@/data/store/jsonText';
import { type BarcodeLines, defaultBarcodeLines, parseBarcodeLastLines } from './barcodeForm';

/** What each company's last label on this device showed. */
export const BARCODE_LAST_LINES_KEY = 'garvel.barcode.lastLines.v1';

async function linesByCompany(prefs: KeyValueStore): Promise<Readonly<Record<string, unknown>>> {
  const stored = readJson(await prefs.get(BARCODE_LAST_LINES_KEY));
  return typeof stored === 'object' && !Array.isArray(stored) ? { ...stored } : {};
}

export const readLastLines = (prefs: KeyValueStore, companyId: string): Promise<BarcodeLines> =>
  linesByCompany(prefs).then(
    (all) => parseBarcodeLastLines(all[companyId]),
    () => defaultBarcodeLines,
  );

/** Never fails: the labels matter, the memory of their lines does not. */
export const writeLastLines = (prefs: KeyValueStore, companyId: string, lines: BarcodeLines): Promise<void> =>
  linesByCompany(prefs)
    .then((all) => prefs.set(BARCODE_LAST_LINES_KEY, JSON.stringify({ ...all, [companyId]: lines })))
    .catch(() => {});
