import { type CodeScanner, codeScanner } from '@/core/scanner/codeScanner';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine } from '../state/lineNumbers';

/**
 * Adds scanned codes to the bill, whichever text box has the focus. If that text box is in the sheet of a bill line,
 * `key.sheet` is the `key` of the line.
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
        // Restores the line as well: a code that a scanner types into the price field would otherwise count as a typed
        // price. If an earlier scan has filled the line with another item in the meantime, the line stays as it is.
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
