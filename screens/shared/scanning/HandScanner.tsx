import { type ReactNode, useMemo } from 'react';
import type { CodeScanner } from '@/core/scanner/codeScanner';
import { BoxKeysContext } from '@/ui/fields/BoxKeysContext';

export interface HandScannerProps {
  /** Null where no codes are taken. */
  readonly scanner: CodeScanner | null;
  /**
   * What the sheet over the page is about, of whose boxes none may keep a code. On a page a code may be meant for the box that
   * it goes into, such as that of an e-way bill; no amount is one.
   */
  readonly sheet?: string | null;
  readonly children?: ReactNode;
}

/** Takes the codes that a hand scanner types, whatever box has the keyboard. */
export function HandScanner({ scanner, sheet = null, children }: HandScannerProps) {
  const keys = useMemo(
    () =>
      scanner && {
        amountsOnly: sheet === null,
        typed: (text: string, at: number, putBack: () => void) => void scanner.typed({ text, at, sheet, putBack }),
        entered: scanner.entered,
      },
    [scanner, sheet],
  );
  return <BoxKeysContext value={keys}>{children}</BoxKeysContext>;
}
