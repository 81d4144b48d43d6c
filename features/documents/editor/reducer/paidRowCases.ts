import { modeTakesBank } from '@/data/finalizer/payments/splits';
import { Decimal, sum, zero } from '@/domain/money/decimal';
import { amountOrZero } from '../../../shared/values/parseAmount';
import { isAdvanceRow } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { twoPlaces } from '../state/numberTexts';
import { blankPaidRow, type PaidRow } from '../state/paidRow';
import type { EditorCases, PaidRowAction } from './editorAction';

const withRows = (state: EditorState, rows: readonly PaidRow[]): EditorState => ({
  ...state,
  receivedRows: rows.length > 0 ? rows : [blankPaidRow()],
});

export const commonReference = (rows: readonly PaidRow[]): string =>
  rows.find(({ reference }) => reference)?.reference ?? '';

/** No action here changes or removes the advance of an order: that money was already paid. */
export const paidRowCases: EditorCases<PaidRowAction> = {
  setPaidRow(state, { key, patch }) {
    const rows = state.receivedRows.map((row) => {
      if (row.key !== key || isAdvanceRow(row)) return row;
      const next = { ...row, ...(patch.mode && { remembered: undefined }), ...patch };
      return modeTakesBank(next.mode) ? next : { ...next, bankAccountId: null };
    });
    return { ...state, receivedRows: rows };
  },

  addPaidRow(state, { bankAccountId = null }) {
    const rows = state.receivedRows;
    const bankFields = rows.some(({ mode }) => mode === 'cash') && { mode: 'bank', bankAccountId };
    return withRows(state, [...rows, blankPaidRow({ reference: commonReference(rows), ...bankFields })]);
  },

  removePaidRow: (state, { key }) =>
    withRows(
      state,
      state.receivedRows.filter((row) => row.key !== key || isAdvanceRow(row)),
    ),

  receiveAll(state, { remaining }) {
    const last = state.receivedRows.at(-1);
    const own = last && !isAdvanceRow(last) ? last : null;
    const others = own ? state.receivedRows.slice(0, -1) : state.receivedRows;
    const paid = sum(others.map(({ amount }) => amountOrZero(amount)));
    const fill = Decimal.max(amountOrZero(remaining).minus(paid), zero);
    if (last && !own && fill.isZero()) return state;
    return withRows(state, [...others, { ...(own ?? blankPaidRow()), amount: twoPlaces(fill) }]);
  },

  clearPaid(state) {
    const first = state.receivedRows.find((row) => !isAdvanceRow(row));
    return withRows(state, [...state.receivedRows.filter(isAdvanceRow), ...(first ? [{ ...first, amount: '' }] : [])]);
  },
};
