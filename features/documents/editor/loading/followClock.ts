import { addDays } from '@/core/calendar/calendar';
import { daysBetween } from '@/domain/shared/daysBetween';
import { dueDateFor } from '../../../shared/documents/paymentTerms';
import type { OpenEditor } from '../model/editorSession';
import type { EditorState } from '../state/editorState';
import { dayAndTime, newDocument } from './newDocument';

/** A due date that follows from a term, or from the party, keeps its distance. Any other was agreed for that day. */
function dueFrom({ docDate, dueDate, paymentTerm, creditDays }: EditorState, day: string): string {
  const isCounted = paymentTerm !== '' || dueDate === dueDateFor(docDate, creditDays);
  return isCounted ? addDays(dueDate, daysBetween(docDate, day)) : dueDate;
}

/**
 * Dates a form that nobody has dated as if it were begun now, and what it is compared with alike: left open overnight, it
 * would put the first bill of the morning into yesterday.
 */
export function followClock({ store, around }: OpenEditor): void {
  const { state, baseline } = store.getState();
  if (state.invoiceId || state.filledIn !== dayAndTime(state)) return;
  const { docDate, docTime, filledIn } = newDocument(state.docType, around().setup);
  if (filledIn === state.filledIn) return;
  const begunNow = (form: EditorState) => ({ ...form, docDate, docTime, filledIn, dueDate: dueFrom(form, docDate) });
  store.setState({ state: begunNow(state), baseline: baseline && begunNow(baseline) });
}
