import { addDays } from '@/core/calendar/calendar';
import { daysBetween } from '@/domain/shared/daysBetween';
import { withTermOf } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import type { EditorState } from '../state/editorState';
import { dayAndTime, newDocument } from './newDocument';

/**
 * Updates date and time of a new document, unless the user changed them. Without this, a form left open overnight would
 * keep yesterday's date.
 */
export function followClock({ store, around }: OpenEditor): void {
  const { state, baseline } = store.getState();
  const { setup } = around();
  if (state.invoiceId || state.filledIn !== dayAndTime(state)) return;
  const { docDate, docTime, filledIn } = newDocument(state.docType, setup);
  if (filledIn === state.filledIn) return;
  function begunNow(form: EditorState): EditorState {
    const dated = { ...form, docDate, docTime, filledIn };
    // A due date that the user typed stays. Any other due date moves by as many days as the document's date.
    if (form.dueDate === form.typedDue) return withTermOf(dated, setup.settings.paymentTerms);
    return { ...dated, dueDate: addDays(form.dueDate, daysBetween(form.docDate, docDate)) };
  }
  store.setState({ state: begunNow(state), baseline: baseline && begunNow(baseline) });
}
