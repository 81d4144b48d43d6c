import { type ReactNode, useMemo } from 'react';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { BoxKeysContext } from '@/ui/fields/BoxKeysContext';

export interface HandScannerProps {
  /** Null where no codes are taken. */
  readonly scanner: DocumentEditor['handScanner'] | null;
  /** The line whose sheet is open, and whose boxes a code must not stay in. */
  readonly lineKey: string | null;
  readonly children?: ReactNode;
}

/** Takes the codes that a hand scanner types while lines are entered, whatever box has the keyboard. */
export function HandScanner({ scanner, lineKey, children }: HandScannerProps) {
  const keys = useMemo(
    () =>
      scanner &&
      lineKey !== null && {
        typed: (text: string, at: number, putBack: () => void) => void scanner.typed({ text, at, lineKey, putBack }),
        entered: scanner.entered,
      },
    [scanner, lineKey],
  );
  return <BoxKeysContext value={keys || null}>{children}</BoxKeysContext>;
}
