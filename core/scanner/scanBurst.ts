/** A scanner that types is faster than any hand. */
export const SCAN_MAX_GAP_MS = 50;
export const SCAN_MIN_CHARS = 4;

/** Keys that came too quickly for a person. */
export interface ScanBurst<Before = string> {
  readonly chars: string;
  readonly first: number;
  readonly last: number;
  /** What the field held before the first of them. */
  readonly before: Before;
}

const goesOn = (burst: ScanBurst<unknown>, now: number) => now - burst.last <= SCAN_MAX_GAP_MS;

export function scanKey<Before>(burst: ScanBurst<Before> | null, chars: string, now: number, before: Before) {
  return burst && goesOn(burst, now)
    ? { ...burst, chars: burst.chars + chars, last: now }
    : { chars, first: now, last: now, before };
}

/** Ask right after the last key: later, the burst has ended. */
export function scannedCode(burst: ScanBurst<unknown> | null, now: number): string | null {
  const code = burst && goesOn(burst, now) ? burst.chars.trim() : '';
  return code.length >= SCAN_MIN_CHARS ? code : null;
}

/** What was put into a text, wherever the caret stood. */
export function insertedText(before: string, after: string): string {
  let start = 0;
  while (start < before.length && before[start] === after[start]) start += 1;
  let end = 0;
  while (end < before.length - start && before.at(-1 - end) === after.at(-1 - end)) end += 1;
  return after.slice(start, after.length - end);
}
