import { useCallback, useState } from 'react';
import { type T, useT } from '@/core/messages/useT';
import type { EditorSaveResult } from '@/features/documents/editor/saving/editorSaveResult';
import { showResult } from '@/features/shared/editing/useAction';
import { snackbar } from '@/ui/sheets/snackbar';

/** Takes a save that is under way. One that ends in null is a question that was answered with no. */
export type ReportSave = (saving: Promise<EditorSaveResult | null>) => void;

type SavedMessage = 'sales_saved' | 'pay_saved' | 'pay_savedOut';

function showSaved(t: T, told: string, { warning, serialNote }: Extract<EditorSaveResult, { ok: true }>) {
  // An expense may have no number.
  const saved = told.replace(/ +/g, ' ').trim();
  if (warning) snackbar.show(t(warning), { tone: 'danger', detail: saved });
  else if (serialNote) snackbar.show(t('bs_serialNote', serialNote), { detail: saved });
  else snackbar.show(saved, { tone: 'success' });
}

/** Tells how each save ended, and counts those that were refused. */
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
