/** The longest pause between two keys of a hand scanner. */
export const SCAN_MAX_GAP_MS = 75;
export const SCAN_MIN_CHARS = 4;

/** The longest pause in a short code or one with letters. People type short numbers and names almost as quickly. */
const SHORT_MAX_GAP_MS = 50;

/** Nobody types this many digits with pauses of at most `SCAN_MAX_GAP_MS`. */
const LONG_NUMBER = /^\d{8,}$/;

/** Characters typed with pauses of at most `SCAN_MAX_GAP_MS`. */
export interface ScanBurst<Before = string> {
  readonly chars: string;
  readonly first: number;
  readonly last: number;
  readonly longestGap: number;
  /** The text of the box before the first character, or a function that restores it. */
  readonly before: Before;
}

export function scanKey<Before>(
  burst: ScanBurst<Before> | null,
  chars: string,
  now: number,
  before: Before,
): ScanBurst<Before> {
  const gap = burst ? now - burst.last : Number.POSITIVE_INFINITY;
  return burst && gap <= SCAN_MAX_GAP_MS
    ? { ...burst, chars: burst.chars + chars, last: now, longestGap: Math.max(burst.longestGap, gap) }
    : { chars, first: now, last: now, longestGap: 0, before };
}

/**
 * The scanned code, or null if there is none, e.g. because a person has typed. Call it right after the last key, since
 * the pause before this call counts, too.
 */
export function scannedCode(burst: ScanBurst<unknown> | null, now: number): string | null {
  if (!burst) return null;
  const code = burst.chars.trim();
  const maxGap = LONG_NUMBER.test(code) ? SCAN_MAX_GAP_MS : SHORT_MAX_GAP_MS;
  const isQuick = Math.max(burst.longestGap, now - burst.last) <= maxGap;
  return isQuick && code.length >= SCAN_MIN_CHARS ? code : null;
}

/** The text that was inserted between `before` and `after`, wherever the caret was. */
export function insertedText(before: string, after: string): string {
  let start = 0;
  while (start < before.length && before[start] === after[start]) start += 1;
  let end = 0;
  while (end < before.length - start && before.at(-1 - end) === after.at(-1 - end)) end += 1;
  return after.slice(start, after.length - end);
}
