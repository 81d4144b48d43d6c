import { type ReactNode, useMemo } from 'react';
import type { CodeScanner } from '@/core/scanner/codeScanner';
import { BoxKeysContext } from '@/ui/fields/BoxKeysContext';

export interface HandScannerProps {
  /** Null turns scanning off. */
  readonly scanner: CodeScanner | null;
  /** Identifies the open sheet in which codes are scanned. Null for the page itself. */
  readonly sheet?: string | null;
  /**
   * If true, a text box that can contain a code, such as a search box, keeps a scanned code as its text. `scanner` then
   * gets only codes that are scanned elsewhere, e.g. into a box for an amount. The default is true on the page itself,
   * and false in a sheet.
   */
  readonly amountsOnly?: boolean;
  /** In a browser, called with a scanned code that a text box has kept as its text. */
  readonly onCodeInText?: (code: string) => void;
  readonly children?: ReactNode;
}

/** Recognizes the codes that a hand scanner types. */
export function HandScanner(props: HandScannerProps) {
  const { scanner, sheet = null, amountsOnly = sheet === null, children } = props;
  const keys = useMemo(
    () =>
      scanner && {
        amountsOnly,
        typed: (text: string, at: number, restoreText: () => void) =>
          void scanner.typed({ text, at, sheet, restoreText }),
        entered: scanner.entered,
      },
    [scanner, sheet, amountsOnly],
  );
  return <BoxKeysContext value={keys}>{children}</BoxKeysContext>;
}
