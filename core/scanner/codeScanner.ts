import { useRef, useState } from 'react';
import { type ScanBurst, scanKey, scannedCode } from './scanBurst';

/** The longest pause between two keys of a slow hand scanner. */
export const SLOW_GAP_MS = 75;

/** Nobody types this many digits with pauses of at most `SLOW_GAP_MS`. */
const LONG_NUMBER = /^\d{8,}$/;

/** A key press that types text, in any text box. */
interface WritingKey {
  readonly text: string;
  /** Time stamp of the key event. On a busy page the event is handled later. */
  readonly at: number;
  /**
   * Identifies the sheet that contains the text box, e.g. by the bill line that the sheet edits. Null if the text box
   * is on the page itself.
   */
  readonly sheet: string | null;
  /** Restores the text that the box had before this key. */
  readonly restoreText: () => void;
}

export type CodeScanner = ReturnType<typeof codeScanner>;

/**
 * Recognizes a hand scanner, which types a code into the focused text box and presses Enter or Tab. Restores the text
 * that the box had before: 8901030895566 would otherwise become the quantity. `longestPause` is the longest pause between
 * two keys of one code.
 */
export function codeScanner(take: (code: string) => unknown, longestPause = SLOW_GAP_MS) {
  /**
   * The keys since the last pause of more than `longestPause`. They are the code if the last of them, in `burst`, came as
   * fast as from a scanner.
   */
  let whole: ScanBurst<() => void> | null = null;
  /** The keys since the last pause of more than `SLOW_GAP_MS`. */
  let burst: ScanBurst<null> | null = null;
  /** The keys since the last pause of more than `SCAN_MAX_GAP_MS`. Only slow scanners and people pause so long. */
  let fastBurst: ScanBurst<null> | null = null;
  return {
    /** Call it when a key types text. Returns true if the key followed the last one faster than people usually type. */
    typed({ text, at, restoreText }: WritingKey): boolean {
      whole = scanKey(whole, text, at, restoreText, longestPause);
      const next = scanKey(burst, text, at, null, SLOW_GAP_MS);
      const isSameBurst = burst !== null && next.first === burst.first;
      burst = next;
      fastBurst = scanKey(fastBurst, text, at, null);
      return isSameBurst;
    },
    /** Call it when a key is pressed that ends a code: Enter or Tab. Returns whether a code was scanned. */
    entered(at: number): boolean {
      const code = scannedCode(burst, at, SLOW_GAP_MS);
      const isFast = code === scannedCode(fastBurst, at);
      const scanned = whole;
      whole = null;
      burst = null;
      fastBurst = null;
      // People type short numbers and names almost as quickly as a slow scanner.
      if (scanned === null || code === null || !(isFast || LONG_NUMBER.test(code))) return false;
      scanned.before();
      take(scanned.chars.trim());
      return true;
    },
  };
}

export function useCodeScanner(take: (code: string) => unknown, longestPause?: number): CodeScanner {
  const latest = useRef(take);
  latest.current = take;
  const [scanner] = useState(() => codeScanner((code) => latest.current(code), longestPause));
  return scanner;
}
