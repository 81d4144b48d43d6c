/** The longest pause between two keys of most hand scanners. For slow ones, see `SLOW_GAP_MS`. */
export const SCAN_MAX_GAP_MS = 50;
export const SCAN_MIN_CHARS = 4;

/** Characters typed in quick succession. A person types more slowly, so each of their keys begins a new burst. */
export interface ScanBurst<Before = string> {
  readonly chars: string;
  readonly first: number;
  readonly last: number;
  /** The text of the box before the first character, or a function that restores it. */
  readonly before: Before;
}

const isQuick = (burst: ScanBurst<unknown>, now: number, maxGap: number) => now - burst.last <= maxGap;

export function scanKey<Before>(
  burst: ScanBurst<Before> | null,
  chars: string,
  now: number,
  before: Before,
  maxGap = SCAN_MAX_GAP_MS,
): ScanBurst<Before> {
  return burst && isQuick(burst, now, maxGap)
    ? { ...burst, chars: burst.chars + chars, last: now }
    : { chars, first: now, last: now, before };
}

/**
 * The scanned code, or null if there is none, e.g. because a person has typed. Call it right after the last key, since
 * the burst ends after `maxGap`.
 */
export function scannedCode(burst: ScanBurst<unknown> | null, now: number, maxGap = SCAN_MAX_GAP_MS): string | null {
  const code = burst && isQuick(burst, now, maxGap) ? burst.chars.trim() : '';
  return code.length >= SCAN_MIN_CHARS ? code : null;
}

/** The text that was inserted between `before` and `after`, wherever the caret was. */
export function insertedText(before: string, after: string): string {
  let start = 0;
  while (start < before.length && before[start] === after[start]) start += 1;
  let end = 0;
  while (end < before.length - start && before.at(-1 - end) === after.at(-1 - end)) end += 1;
  return after.slice(start, after.length - end);
}
