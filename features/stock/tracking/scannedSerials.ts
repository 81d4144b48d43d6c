import { fold } from '@/domain/stock/fold';

/** Splits a scanned or pasted text into codes. Repeated ones are left out, whatever their upper and lower case. */
export function scanTokens(text: string): string[] {
  const tokens = new Map<string, string>();
  for (const token of text.split(/[\s,;]+/)) {
    if (token && !tokens.has(fold(token))) tokens.set(fold(token), token);
  }
  return [...tokens.values()];
}

interface ScannedSerial {
  readonly token: string;
  readonly serial: { readonly itemId: string; readonly serialNo: string } | null;
}

/** Groups the found serial numbers by item, in the order of scanning. `unknown` has the codes that were not found. */
export function groupScannedSerials(results: readonly ScannedSerial[]) {
  const byItem = new Map<string, string[]>();
  const unknown: string[] = [];
  for (const { token, serial } of results) {
    if (serial) byItem.set(serial.itemId, [...(byItem.get(serial.itemId) ?? []), serial.serialNo]);
    else unknown.push(token);
  }
  return { byItem: Array.from(byItem, ([itemId, serialNos]) => ({ itemId, serialNos })), unknown };
}
