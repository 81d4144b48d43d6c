import { useRef, useState } from 'react';
import { type ScanBurst, scanKey, scannedCode } from './scanBurst';

/** A key that writes something, wherever it went. */
interface WritingKey {
  readonly text: string;
  /** By the key's own clock: a busy page hears of it late. */
  readonly at: number;
  /** What the sheet over the page is about; null without one. */
  readonly sheet: string | null;
  /** Gives the box that the key goes into what it held before it. */
  readonly putBack: () => void;
}

export type CodeScanner = ReturnType<typeof codeScanner>;

/**
 * A hand scanner types its code into whatever box has the keyboard, and presses Enter. The box gets back what it held: a
 * quantity of 8,901,030,895,566 would be taken for one.
 */
export function codeScanner(take: (code: string) => unknown) {
  let burst: ScanBurst<() => void> | null = null;
  return {
    /** True for a key that came too quickly for a hand. */
    typed({ text, at, putBack }: WritingKey): boolean {
      const next = scanKey(burst, text, at, putBack);
      const goesOn = burst !== null && next.first === burst.first;
      burst = next;
      return goesOn;
    },
    /** Enter, which ends a code. False when a hand has typed. */
    entered(at: number): boolean {
      const code = scannedCode(burst, at);
      const putBack = burst?.before;
      burst = null;
      if (code === null) return false;
      putBack?.();
      take(code);
      return true;
    },
  };
}

export function useCodeScanner(take: (code: string) => unknown): CodeScanner {
  const latest = useRef(take);
  latest.current = take;
  const [scanner] = useState(() => codeScanner((code) => latest.current(code)));
  return scanner;
}
