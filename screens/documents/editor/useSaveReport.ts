import { useCallback, useState } from 'react';
import { type T, useT } from '@/core/messages/useT';
import type { EditorSaveResult } from '@/features/documents/editor/saving/editorSaveResult';
import { showResult } from '@/features/shared/editing/useAction';
import { snackbar } from '@/ui/sheets/snackbar';

/**
 * Reports the result of a save that is running. The result is null if there is nothing to report, e.g. because the user
 * answered a question with no.
 */
export type ReportSave = (saving: Promise<EditorSaveResult | null>) => void;

type SavedMessage = 'sales_saved' | 'pay_saved' | 'pay_savedOut';

function showSaved(t: T, text: string, { warning, serialNote, batchNote }: Extract<EditorSaveResult, { ok: true }>) {
  // Removes the double space that a missing number leaves: an expense may have none.
  const savedMessage = text.replace(/ +/g, ' ').trim();
  const notes = [serialNote && t('bs_serialNote', serialNote), batchNote && t('bs_batchNote', batchNote)].filter(
    Boolean,
  );
  if (warning) snackbar.show(t(warning), { tone: 'danger', detail: savedMessage });
  else if (notes.length > 0) snackbar.show(notes.join(' · '), { detail: savedMessage });
  else snackbar.show(savedMessage, { tone: 'success' });
}

/** Shows the results of saves in a snackbar, and counts the refused ones. */
export function useSaveReport(
  saved: SavedMessage,
  type = '',
): {
  readonly report: ReportSave;
  readonly refusals: number;
} {
  const t = useT();
  const [refusals, setRefusals] = useState(0);
  const report = useCallback<ReportSave>(
    async (saving) => {
      const result = await saving;
      if (result?.ok) return showSaved(t, t(saved, { type, number: result.number }), result);
      if (!result || result.silent) return;
      setRefusals((count) => count + 1);
      showResult(t, { ...result, values: result.values ?? {} });
    },
    [t, saved, type],
  );
  return { report, refusals };
}
