import { type ReactNode, useMemo } from 'react';
import type { CodeScanner } from '@/core/scanner/codeScanner';
import { BoxKeysContext } from '@/ui/fields/BoxKeysContext';

export interface HandScannerProps {
  /** Null where no codes are taken. */
  readonly scanner: CodeScanner | null;
  /** What the sheet is about whose boxes are meant. Absent for those of the page, which hears nothing under a sheet. */
  readonly sheet?: string | null;
  /** A code that goes into a text may be meant for it, as the number of an e-way bill or a batch. No amount is one, and no day. */
  readonly amountsOnly?: boolean;
  readonly children?: ReactNode;
}

/** Takes the codes that a hand scanner types, whatever box has the keyboard. */
export function HandScanner(props: HandScannerProps) {
  const { scanner, sheet = null, amountsOnly = sheet === null, children } = props;
  const keys = useMemo(
    () =>
      scanner && {
        amountsOnly,
        typed: (text: string, at: number, putBack: () => void) => void scanner.typed({ text, at, sheet, putBack }),
        entered: scanner.entered,
      },
    [scanner, sheet, amountsOnly],
  );
  return <BoxKeysContext value={keys}>{children}</BoxKeysContext>;
}
