import { clockNow } from '@/core/calendar/clock';
import { changedInAll } from '@/core/forms/givenBack';
import type { PaymentTerm } from '../../../shared/documents/paymentTerms';
import { withTermOf } from '../reducer/headerCases';
import { reduceEditor } from '../reducer/reduceEditor';
import type { EditorState } from '../state/editorState';
import type { OpenEditor } from './editorSession';

/** What somebody typed into a box is theirs, also once the clock gets there. */
function follow(
  form: EditorState,
  field: keyof EditorState['filledIn'],
  now: string,
  moved: (form: EditorState) => EditorState,
): EditorState {
  const filled = form.filledIn[field];
  if (!filled || filled === now) return form;
  const isTyped = form[field] !== filled;
  return { ...(isTyped ? form : moved(form)), filledIn: { ...form.filledIn, [field]: isTyped ? '' : now } };
}

/** A due date that somebody typed was agreed for that day. Any other keeps its distance. */
const redated = (form: EditorState, date: string, terms: readonly PaymentTerm[]): EditorState =>
  form.dueTyped ? withTermOf({ ...form, docDate: date }, terms) : reduceEditor(form, { type: 'setDate', date, terms });

function begunNow(form: EditorState, terms: readonly PaymentTerm[]): EditorState {
  const { day, time } = clockNow();
  const dated = follow(form, 'docDate', day, (last) => redated(last, day, terms));
  return follow(dated, 'docTime', time, (last) => ({ ...last, docTime: time }));
}

/**
 * Moves the date and time of a document that is not stored yet along with the clock, and with them the state that it is
 * compared with: left open overnight, the form would date the first bill of the morning yesterday.
 */
export function followClock({ store, around }: OpenEditor): void {
  const { state, baseline, taken, load, saving } = store.getState();
  if (load !== 'loaded' || saving || state.invoiceId) return;
  const { paymentTerms } = around().setup.settings;
  const change = (form: EditorState) => begunNow(form, paymentTerms);
  const next = change(state);
  if (next === state) return;
  store.setState({
    state: next,
    baseline: baseline && change(baseline),
    taken: changedInAll(taken, [state, next], change, null),
  });
}
