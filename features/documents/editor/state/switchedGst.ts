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
 * Switches GST on or off for a new expense. Fields that exist only with GST, e.g. the supplier, are not taken over.
 * `blank` is an empty expense with the new setting.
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
    // If there is only one payment, clears its amount. On an expense without GST, an empty amount means that the whole
    // total is paid. On an expense with GST, it means that nothing is paid yet.
    receivedRows: state.receivedRows.length === 1 && row ? [blankPaidRow({ ...row, amount: '' })] : state.receivedRows,
    lines: state.lines.map((line) => switchedLine(line, blank.expenseGst)),
    quick: switchedLine(state.quick, blank.expenseGst),
  };
}
