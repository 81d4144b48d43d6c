import { type CodeScanner, codeScanner } from '@/core/scanner/codeScanner';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine } from '../state/lineNumbers';

/**
 * Adds scanned codes to the bill, whichever text box has the focus. `key.sheet` tells in which line's sheet that box
 * is.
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
        // Restores the line as well: a code that is scanned into the price field would count as a typed price.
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
