import { readJson } from '@/data/store/jsonText';
import { deviceRecord } from '../printer/deviceRecord';

export const BARCODE_LAST_LINES_KEY = 'garvel.barcode.lastLines.v1';

/** The fields of the last label that was designed on this device, by company. */
export const lastLinesRecord = deviceRecord(BARCODE_LAST_LINES_KEY, (json): Readonly<Record<string, unknown>> => {
  const stored = readJson(json);
  return typeof stored === 'object' && !Array.isArray(stored) ? { ...stored } : {};
});
