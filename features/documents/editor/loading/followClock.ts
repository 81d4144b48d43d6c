import { addDays } from '@/core/calendar/calendar';
import { daysBetween } from '@/domain/shared/daysBetween';
import { withTermOf } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import type { EditorState } from '../state/editorState';
import { dayAndTime, newDocument } from './newDocument';

/**
 * Dates a form that nobody has dated as if it were begun now, and what it is compared with alike: left open overnight, it
 * would put the first bill of the morning into yesterday.
 */
export function followClock({ store, around }: OpenEditor): void {
  const { state, baseline } = store.getState();
  const { setup } = around();
  if (state.invoiceId || state.filledIn !== dayAndTime(state)) return;
  const { docDate, docTime, filledIn } = newDocument(state.docType, setup);
  if (filledIn === state.filledIn) return;
  function begunNow(form: EditorState): EditorState {
    const dated = { ...form, docDate, docTime, filledIn };
    // Somebody has agreed to be paid on that day. Any other due date keeps its distance.
    if (form.dueDate === form.typedDue) return withTermOf(dated, setup.settings.paymentTerms);
    return { ...dated, dueDate: addDays(form.dueDate, daysBetween(form.docDate, docDate)) };
  }
  store.setState({ state: begunNow(state), baseline: baseline && begunNow(baseline) });
}
