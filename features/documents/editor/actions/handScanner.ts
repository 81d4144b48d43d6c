import { type CodeScanner, codeScanner } from '@/core/scanner/codeScanner';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine } from '../state/lineNumbers';

/** Puts what is scanned on the bill, whatever box has the keyboard. The sheet of a line goes by the line's key. */
export function handScanner(editor: OpenEditor, scan: (code: string) => unknown): CodeScanner {
  const { store, keys } = editor;
  const lineOf = (key: string | null) => (key === null ? undefined : findLine(store.getState().state, key));
  const scanner = codeScanner(scan);
  return {
    typed(key) {
      const line = lineOf(key.sheet);
      function restoreText() {
        key.restoreText();
        // Whoever types a price takes the line off its price list; the scanner has not. From the list of items nothing is
        // typed into the line, and the code before this one may have filled it.
        if (line && lineOf(line.key)?.itemId === line.itemId) dispatchEdit(editor, { type: 'putLineBack', line });
      }
      keys.heard();
      return scanner.typed({ ...key, restoreText });
    },
    entered(at) {
      const taken = scanner.entered(at);
      keys.atRest();
      return taken;
    },
  };
}
