import { type CodeScanner, codeScanner } from '@/core/scanner/codeScanner';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine } from '../state/lineNumbers';

/**
 * Puts scanned codes on the bill, whichever text box has the focus. If that box is in the sheet of a bill line, `sheet`
 * of the key press is the `key` of that line.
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
        // Restores the line as well: a code that a scanner types into the price would otherwise count as a typed price,
        // and take the line off its price list. If the line has another item by now, it is left alone: an earlier code
        // has filled it, and this code was typed into the list of items.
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
