import type { ItemPick } from '../loading/picks';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { nextLineKey } from '../state/lineKey';
import type { EditorAction, EditorCases } from './editorAction';
import { headerCases } from './headerCases';
import { lineCases } from './lineCases';
import { lineListCases } from './lineListCases';
import { paidRowCases } from './paidRowCases';

const cases: EditorCases<EditorAction> = { ...headerCases, ...paidRowCases, ...lineListCases, ...lineCases };

const isCharge = (line: EditorLine | undefined) => line?.kind === 'charge';

function chargesLast(state: EditorState): EditorState {
  const { lines } = state;
  if (!lines.some((line, at) => !isCharge(line) && isCharge(lines[at - 1]))) return state;
  return { ...state, lines: [...lines.filter((line) => !isCharge(line)), ...lines.filter(isCharge)] };
}

/** Applies an action to the form. Any text is accepted, since the checks run later. */
export function reduceEditor(state: EditorState, action: EditorAction): EditorState {
  if (!Object.hasOwn(cases, action.type)) return state;
  const next = (cases[action.type] as (state: EditorState, action: EditorAction) => EditorState)(state, action);
  return next.lines === state.lines ? next : chargesLast(next);
}

export const reduceEditorAll = (state: EditorState, actions: readonly EditorAction[]): EditorState =>
  actions.reduce(reduceEditor, state);

/** Adds an item that another module wants on the new document. */
export function addPrefillLine(
  state: EditorState,
  pick: ItemPick,
  { qty, rate }: { readonly qty: string; readonly rate?: string | null },
): EditorState {
  const key = nextLineKey();
  const added = reduceEditorAll(state, [
    { type: 'addLine', line: { key } },
    { type: 'pickItem', key, pick },
    { type: 'setQty', key, qty },
  ]);
  return rate ? reduceEditor(added, { type: 'setPrice', key, price: rate }) : added;
}
