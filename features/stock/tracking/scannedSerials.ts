import { fold } from '@/domain/stock/fold';

/** The codes in what was scanned or pasted, each once, in the form in which it came first. */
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

/** One entry for each item, in the order of scanning, with its numbers as they are stored. */
export function groupScannedSerials(results: readonly ScannedSerial[]) {
  const byItem = new Map<string, string[]>();
  const unknown: string[] = [];
  for (const { token, serial } of results) {
    if (serial) byItem.set(serial.itemId, [...(byItem.get(serial.itemId) ?? []), serial.serialNo]);
    else unknown.push(token);
  }
  return { byItem: Array.from(byItem, ([itemId, serialNos]) => ({ itemId, serialNos })), unknown };
}
