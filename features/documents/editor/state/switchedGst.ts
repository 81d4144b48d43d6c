import type { EditorLine } from './editorLine';
import type { EditorState } from './editorState';
import { blankPaidRow } from './paidRow';

function switchedLine(line: EditorLine, withGst: boolean): EditorLine {
  if (withGst) return { ...line, itc: 'input', ...line.before?.gst };
  const { discount, discountPct, discountEntry, itc } = line;
  const gst = { discount, discountPct, discountEntry, itc };
  return { ...line, discount: '', discountPct: '', discountEntry: null, before: { ...line.before, gst } };
}

/**
 * A new expense with GST, or without, that goes on from what was typed. What belongs to GST goes with it: the supplier,
 * the due date, the place of supply, and the discounts and claims of lines. `blank` is such an expense as it starts.
 */
export function switchedGst(state: EditorState, blank: EditorState): EditorState {
  const { number, firmId, docDate, docTime, filledIn, notes, custom, expenseAccountCode, priceInclusive, roundOff } =
    state;
  const [row] = state.receivedRows;
  return {
    ...blank,
    number,
    firmId,
    docDate,
    docTime,
    filledIn,
    notes,
    custom,
    expenseAccountCode,
    priceInclusive,
    roundOff,
    // The only payment follows the total of an expense that is paid at once, and an amount typed before would not.
    receivedRows: state.receivedRows.length === 1 && row ? [blankPaidRow({ ...row, amount: '' })] : state.receivedRows,
    lines: state.lines.map((line) => switchedLine(line, blank.expenseGst)),
    quick: switchedLine(state.quick, blank.expenseGst),
  };
}
