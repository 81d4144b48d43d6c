import { type ScanBurst, scanKey, scannedCode } from '@/core/scanner/scanBurst';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import type { EditorLine } from '../state/editorLine';
import { findLine } from '../state/lineNumbers';

interface Before {
  readonly line: EditorLine | undefined;
  readonly putBack: () => void;
}

/** A key that writes something, wherever it went. */
export interface WritingKey {
  readonly text: string;
  /** By the key's own clock: a busy page hears of it late. */
  readonly at: number;
  /** The line whose sheet is open. */
  readonly lineKey: string | null;
  /** Gives the box that the key goes into what it held before it. */
  readonly putBack: () => void;
}

export type HandScanner = ReturnType<typeof handScanner>;

/**
 * A hand scanner types its code into whatever box has the keyboard, and presses Enter. Its item belongs on the bill, and
 * the box gets back what it held: a price or quantity of 8,901,030,895,566 would be billed.
 */
export function handScanner(editor: OpenEditor, scan: (code: string) => unknown) {
  const { store, keys } = editor;
  let burst: ScanBurst<Before> | null = null;
  return {
    /** True for a key that came too quickly for a hand. */
    typed({ text, at, lineKey, putBack }: WritingKey): boolean {
      const line = lineKey === null ? undefined : findLine(store.getState().state, lineKey);
      const next = scanKey(burst, text, at, { line, putBack });
      const goesOn = burst !== null && next.first === burst.first;
      burst = next;
      keys.heard();
      return goesOn;
    },
    /** Enter, which ends a code. False when a hand has typed. */
    entered(at: number): boolean {
      const code = scannedCode(burst, at);
      const before = burst?.before;
      burst = null;
      if (code && before) {
        before.putBack();
        // Whoever types a price takes the line off its price list; the scanner has not.
        const { line } = before;
        const now = line && findLine(store.getState().state, line.key);
        // From the list of items nothing is typed into the line, and the code before this one may have filled it.
        if (now && now.itemId === line.itemId) dispatchEdit(editor, { type: 'putLineBack', line });
        scan(code);
      }
      keys.atRest();
      return code !== null;
    },
  };
}
