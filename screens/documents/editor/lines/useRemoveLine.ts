import { useCallback, useRef } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import type { LineView } from '@/features/documents/editor/view/useLineViews';
import { showResult } from '@/features/shared/editing/useAction';
import { useFrozen } from '@/ui/fields/Frozen';

/**
 * Returns a function that removes a line of the bill, and offers to undo that: the line may have fifty scanned serial
 * numbers. The returned function never changes, so that no card is rendered again because of it. `moveFocus` gets the
 * key of the line that takes the focus next, or null if no line follows.
 */
export function useRemoveLine(e: DocumentEditor, moveFocus: (key: string | null) => void) {
  const t = useT();
  const isFrozen = useFrozen();
  function remove({ line: { key, name } }: Pick<LineView, 'line'>) {
    if (isFrozen) return;
    const at = e.lineViews.findIndex(({ line }) => line.key === key);
    const restoreRow = e.removeRow(key);
    moveFocus(e.lineViews[at + 1]?.line.key ?? null);
    // A phone has just shown this line, since it is only removed from its own sheet.
    if (key === e.quick.key && e.presentation === 'page') return;
    async function undo() {
      restoreRow();
      moveFocus(key);
    }
    showResult(t, { ok: true, message: 'sales_rowRemoved', values: { name }, undo });
  }
  const latest = useRef(remove);
  latest.current = remove;
  return useCallback((view: Pick<LineView, 'line'>) => latest.current(view), []);
}
