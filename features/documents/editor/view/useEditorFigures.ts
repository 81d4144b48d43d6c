import { useMemo } from 'react';
import type { MessageId } from '@/core/messages/useT';
import { editorChecks, editorFigures } from '../model/editorFigures';
import type { EditorSession } from '../model/editorSession';
import { totalsSettingsOf } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { sells } from '../state/editorRules';
import { isLiveLine, withQuickLine } from '../state/lineNumbers';
import { computeTotals, totalsFields } from '../totals/computeTotals';
import type { EditorErrors } from '../totals/validateEditor';
import { errorReaders } from './editorDrawing';
import { editorFields } from './editorFields';
import type { EditorRecords } from './useEditorRecords';
import { useLineViews } from './useLineViews';
import { useUnchanged } from './useUnchanged';

/** The error to show at a field of the form, for each refusal by the finalizer that concerns that field. */
const refusedFields: Partial<Record<MessageId, EditorErrors>> = {
  sales_err_locked: { docDate: 'sales_err_locked' },
  loyalty_err_overLimit: { loyalty: 'loyalty_err_overLimit' },
  ret_err_pointsAboveTotal: { loyalty: 'ret_err_pointsAboveTotal' },
};

const errorsOfLine = (errors: EditorErrors, key: string | null): EditorErrors =>
  key === null ? {} : Object.fromEntries(Object.entries(errors).filter(([field]) => field.startsWith(`line:${key}:`)));

/**
 * Computes what follows from the form, e.g. its totals and errors. The totals are computed again only if a value that
 * they depend on has changed.
 */
export function useEditorFigures(session: EditorSession, setup: EditorSetup, records: EditorRecords) {
  const { state, stored, itemDisplay } = session;
  const settings = useUnchanged(totalsSettingsOf(state, setup));
  const read = [
    settings,
    state.lines,
    isLiveLine(state.quick) && state.quick,
    ...totalsFields.map((name) => state[name]),
  ];
  // biome-ignore lint/correctness/useExhaustiveDependencies: the notes, the dates and the payments are left out
  const totals = useMemo(() => computeTotals(withQuickLine(state), settings), read);
  const figures = editorFigures(session, totals, { ...records, setup });
  const checks = editorChecks(figures, setup);
  const refused = session.saveError && refusedFields[session.saveError.message];
  const shown = useUnchanged(
    session.attempts > 0 ? { ...refused, ...checks.errors } : errorsOfLine(checks.errors, session.refusedLine),
  );
  const errors = useMemo(() => errorReaders(shown), [shown]);
  const converted = state.conversion !== null || stored?.converted === true;
  const show = useUnchanged(editorFields(state, { ...setup, registration: settings.registration, converted }));
  // The items of a composition dealer have tax rates too, but its bills have no tax.
  const taxed = show.gst && totals.mode !== 'none';
  const sold = sells(state.docType);
  const chargesGst = taxed && sold;
  const lines = useLineViews(state, totals, shown, { taxed, chargesGst, show, sold, itemDisplay });
  return { figures, checks, errors, show, chargesGst, ...lines };
}
