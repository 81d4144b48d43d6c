import { expect, test } from 'vitest';
import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import {
  type BatchDialogState,
  type BatchRow,
  initBatchDialog,
  type PickedBatch,
  reduceBatchDialog,
  visibleBatchRows,
} from './batchDialogState';
import { saveBatchDialog } from './saveBatchDialog';
import { initSerialDialog, reduceSerialDialog, serialWarnings } from './serialDialogState';
import { batchSerialSettings } from './trackingSettings';

const of = { companyId: 'shop', itemId: 'syrup', cfg: batchSerialSettings({}) };
const stored = (batchNo: string, stock: string): BatchStock => {
  const batch = { batchNo, mrp: '12.345', modelNo: '', size: '', mfgDate: null, expDate: '2026-05-17' };
  return { ...batch, id: batchNo, itemId: of.itemId, stock, sold: false, purchased: true };
};
const [b1, b2] = [stored('B1', '4'), stored('B2', '0')];
const batches = [b1, b2];

const open = (picked: PickedBatch[], { newRows = true, opening = false } = {}) =>
  initBatchDialog(batches, picked, { ...of, newRows, opening });
const typed = (state: BatchDialogState, at: number, changes: Partial<BatchRow>) => ({
  ...state,
  rows: state.rows.map((row, index) => (index === at ? { ...row, ...changes } : row)),
});
const save = (state: BatchDialogState, newRows = true) => saveBatchDialog(state, { ...of, batches, newRows });
const brief = (rows: readonly BatchRow[]) => rows.map(({ batchNo, qty }) => `${batchNo}:${qty}`);

test('picked batches are shown in the rows of their stored batches, and new ones get a row instead of the blank one', () => {
  expect(brief(open([]).rows)).toEqual(['B1:', 'B2:', ':']);
  const picked = [b1, { ...b1, batchNo: 'b1' }, { batchNo: 'N' }].map((batch, at) => ({ batch, qty: `${at + 1}` }));
  expect(brief(open(picked).rows)).toEqual(['B1:2', 'B2:', 'N:3']);
});

test('a sale offers only batches in stock, but never hides a row with a quantity', () => {
  const sale = open([], { newRows: false });
  const shown = (state: BatchDialogState) => brief(visibleBatchRows(state, 'in_stock', batches));
  expect(shown(sale)).toEqual(['B1:']);
  expect(shown({ ...sale, showOutOfStock: true, search: ' b2' })).toEqual(['B2:']);
  expect(shown({ ...typed(sale, 1, { qty: '1' }), search: 'none' })).toEqual(['B2:1']);
  const key = sale.rows[0]?.key ?? '';
  expect(reduceBatchDialog(sale, { type: 'removeRow', key })).toEqual(sale);
  expect(reduceBatchDialog(sale, { type: 'setField', key, field: 'mrp', value: '1' })).toEqual(sale);
});

test.each([
  [{ batchNo: ' ' }, 'bs_err_batchNoRequired'],
  [{ batchNo: '𝐁'.repeat(41) }, 'bs_err_batchNoTooLong'],
  [{ batchNo: '𝐁'.repeat(40) }, 1],
  [{ mrp: '12..5' }, 'bs_err_mrp'],
  [{ exp: '13/26' }, 'bs_err_date'],
  [{ qty: '1,5' }, 'bs_err_qty'],
  [{ qty: '-2' }, 'bs_err_batchQty'],
  [{ qty: '', batchNo: '', exp: '05/26' }, 'bs_err_batchQty'],
  [{ qty: '0', batchNo: '' }, 0],
])('a new row with %o: %s', (changes, outcome) => {
  const result = save(typed(open([]), 2, { batchNo: 'N', qty: '1', ...changes }));
  expect(result.ok ? result.picks.length : Object.values(result.errors)[0]).toBe(outcome);
});

test('quantities are saved as they were typed, and a row with a negative one is left out', () => {
  const state = typed(typed(open([]), 0, { qty: ' 2.50 ' }), 1, { qty: '-2' });
  expect(save(state)).toMatchObject({ ok: true, picks: [{ qty: '2.50' }], total: '2.5' });
});

test('without the rules of the dialog, a new row means the typed batch, and is left out without a quantity', () => {
  const picked = (qty: string) => saveBatchDialog(typed(open([]), 2, { batchNo: 'B1', qty }), { ...of, batches });
  const batch = { batchNo: 'B1', mrp: null, modelNo: '', size: '', mfgDate: null, expDate: null };
  expect(picked('1')).toMatchObject({ ok: true, picks: [{ batch }] });
  expect(['-2', '0', ''].map(picked)).toEqual(Array(3).fill({ ok: true, picks: [], total: '0' }));
});

test('a row whose texts are unchanged keeps its batch, although its MRP and date are shown shorter', () => {
  const opening = open([{ batch: b1, qty: '4' }], { opening: true });
  expect(opening.rows).toMatchObject([{ mrp: '12.35', exp: '05/2026', stock: '4' }, { batchNo: '' }]);
  for (const state of [opening, open([{ batch: b1, qty: '4' }])]) {
    expect(save(state)).toMatchObject({ picks: [{ batch: { id: b1.id, mrp: '12.345', expDate: '2026-05-17' } }] });
  }
  const former = { batchNo: 'Former', mrp: '12.345', expDate: '2026-05-17' };
  expect(save(open([{ batch: former, qty: '1' }]))).toMatchObject({ picks: [{ batch: former }] });
  const changed = { batchNo: 'B1', mrp: '12.35', size: 'XL', expDate: '2026-05-01' };
  expect(save(typed(opening, 0, { size: 'XL' }))).toMatchObject({
    picks: [{ batch: changed }],
  });
});

test('serial numbers get their stored spelling, are added only once, and raise the quantity if necessary', () => {
  let state = initSerialDialog({ qty: '2', selected: ['ABC'] });
  const add = { type: 'add', listed: ['AbC-01'], newestFirst: false } as const;
  const enter = (entry: string) => {
    state = reduceSerialDialog({ ...state, entry }, add);
    return [state.entry.length, state.error];
  };
  expect(enter(' abc ')).toEqual([0, 'bs_err_serialDuplicate']);
  expect(enter('x'.repeat(61))).toEqual([61, 'bs_err_serialTooLong']);
  expect([enter('abc-01'), enter('new')]).toEqual([
    [0, null],
    [0, null],
  ]);
  expect(state).toMatchObject({ selected: ['ABC', 'AbC-01', 'new'], qty: '3' });
  const pasted = reduceSerialDialog({ ...state, entry: ` P 1,P2\n${'x'.repeat(61)}\tnew;` }, add);
  expect(pasted).toMatchObject({ entry: 'x'.repeat(61), error: 'bs_err_serialTooLong' });
  expect(pasted.selected.slice(3)).toEqual(['P 1', 'P2']);
  const whole = reduceSerialDialog({ ...state, entry: 'k7, 2;b' }, { ...add, listed: ['K7, 2;B'] });
  expect(whole.selected.slice(3)).toEqual(['K7, 2;B']);
  expect(reduceSerialDialog(state, { type: 'remove', serialNo: 'NEW' })).toMatchObject({
    selected: ['ABC', 'AbC-01'],
    qty: '2',
  });
  // A return of one piece starts with all six serial numbers of its bill ticked, and the user unticks five.
  const opened = initSerialDialog({ qty: '1', selected: ['1', '2', '3', '4', '5', '6'] });
  let dialog = opened;
  for (const serialNo of ['2', '2', '5', '5']) {
    dialog = reduceSerialDialog(dialog, { type: 'toggle', serialNo, newestFirst: true });
  }
  expect(dialog).toEqual(opened);
  for (const serialNo of dialog.selected.slice(1)) {
    dialog = reduceSerialDialog(dialog, { type: 'toggle', serialNo, newestFirst: false });
  }
  expect(dialog).toMatchObject({ selected: ['1'], qty: '1' });
});

test('a sale warns about serial numbers that are sold or unknown', () => {
  const serial = (serialNo: string, stock: number, docType: string): SerialStock => {
    const lastBill = { invoiceId: 'bill', number: 'S-12', docType, date: '2025-06-01' };
    return { id: serialNo, itemId: 'phone', serialNo, stock, sold: true, purchased: true, lastBill, wentOut: false };
  };
  const serials = [serial('HERE', 1, 'sale'), serial('SOLD', 0, 'sale'), serial('BACK', 0, 'debit_note')];
  expect(serialWarnings('in_stock', ['here', 'sold', 'back', 'new'], serials)).toEqual([
    { serialNo: 'sold', kind: 'sold', bill: 'S-12' },
    { serialNo: 'back', kind: 'not_in_stock' },
    { serialNo: 'new', kind: 'not_in_stock' },
  ]);
  expect(serialWarnings('sold', ['new'], serials)).toEqual([]);
});
