import { type CodeScanner, codeScanner } from '@/core/scanner/codeScanner';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine } from '../state/lineNumbers';

/**
 * Adds codes from a hand scanner to the bill, whichever text box has the focus. If the text box is in the sheet of a
 * bill line, the `sheet` of each key press names that line (`EditorLine.key`).
 */
export function handScanner(editor: OpenEditor, scan: (code: string) => unknown): CodeScanner {
  const { store, keys } = editor;
  const lineOf = (key: string | null) => (key === null ? undefined : findLine(store.getState().state, key));
  const scanner = codeScanner(scan);
  return {
    typed(key) {
      const line = lineOf(key.sheet);
      function restoreText() {
        key.restoreText();
        // Restores the whole line. Otherwise, its price would count as typed after a code was scanned into the price
        // field.
        if (line && lineOf(line.key)?.itemId === line.itemId) dispatchEdit(editor, { type: 'restoreLine', line });
      }
      keys.keyTyped();
      return scanner.typed({ ...key, restoreText });
    },
    entered(at) {
      const isScan = scanner.entered(at);
      keys.finish();
      return isScan;
    },
  };
}
