import { type LineBatch, lineBatchId } from '@/data/stock/batches';
import type { BatchStock } from '@/data/stock/batchSerialRepository';
import type { PickList } from '@/domain/ledger/stockEntry';
import { sum, zero } from '@/domain/money/decimal';
import { finds } from '@/domain/shared/finds';
import { BatchSerial } from '@/domain/stock/batchSerial';
import { parseQty } from '../parseQty';
import { type BatchCells, type BatchField, batchCells } from './batchCells';
import type { BatchSerialSettings } from './trackingSettings';

export interface BatchRow extends BatchCells {
  readonly key: string;
  /** Id of the batch that the row shows. Null for a row in which a new batch is entered. */
  readonly existingId: string | null;
  /**
   * The batch that the row was opened with, and its texts. While the texts are unchanged, the row means exactly this
   * batch, even if the texts show less, e.g. a date without its day.
   */
  readonly opened: { readonly batch: LineBatch; readonly text: BatchCells } | null;
  /** Stock of the batch, as a decimal number in text. */
  readonly stock: string | null;
  readonly qty: string;
}

export interface BatchDialogState {
  readonly rows: readonly BatchRow[];
  readonly search: string;
  readonly showOutOfStock: boolean;
}

/** A chosen batch with the quantity that was entered for it. */
export interface PickedBatch {
  readonly batch: LineBatch;
  readonly qty: string;
}

interface BatchDialogOptions {
  readonly companyId: string;
  readonly itemId: string;
  /** Whether new batches can be entered, e.g. on a purchase. */
  readonly newRows: boolean;
  readonly opening: boolean;
  readonly cfg: BatchSerialSettings;
}

// Shared by all dialogs, so that a key from an earlier dialog never matches a row of a later one.
let rowsMade = 0;

export function blankBatchRow(): BatchRow {
  const cells = { batchNo: '', mrp: '', modelNo: '', size: '', mfg: '', exp: '' };
  return { key: `b${++rowsMade}`, existingId: null, opened: null, ...cells, stock: null, qty: '' };
}

export const batchRowEditable = (row: BatchRow): boolean => row.existingId === null || row.opened !== null;

/** Whether any detail of the batch itself was entered. */
export const namesBatch = ({ batchNo, mrp, modelNo, size, mfg, exp }: BatchCells): boolean =>
  [batchNo, mrp, modelNo, size, mfg, exp].some((text) => text.trim() !== '');

export function initBatchDialog(
  batches: readonly BatchStock[],
  picked: readonly PickedBatch[],
  { companyId, itemId, newRows, opening, cfg }: BatchDialogOptions,
): BatchDialogState {
  const stocks = new Map(batches.map(({ id, stock }) => [id, stock]));
  const entries = picked.map((entry) => ({ ...entry, id: lineBatchId(companyId, itemId, entry.batch) }));
  const stateOf = (rows: BatchRow[]) => ({ rows, search: '', showOutOfStock: false });
  function rowOf(batch: LineBatch, qty: string): BatchRow {
    const cells = batchCells(batch, cfg);
    const text = opening ? cells : { ...cells, mrp: batch.mrp ?? '' };
    return { ...blankBatchRow(), ...text, opened: { batch, text }, qty };
  }

  if (opening) {
    const rows = entries.map(({ id, batch, qty }) => ({
      ...rowOf(batch, qty),
      existingId: id,
      stock: stocks.get(id) ?? null,
    }));
    return stateOf([...rows, blankBatchRow()]);
  }

  const quantities = new Map(entries.map(({ id, qty }) => [id, qty]));
  const stored = batches.map((batch) => ({
    ...rowOf(batch, quantities.get(batch.id) ?? ''),
    opened: null,
    existingId: batch.id,
    stock: batch.stock,
  }));
  const added = entries.filter(({ id }) => !stocks.has(id)).map(({ batch, qty }) => rowOf(batch, qty));
  return stateOf([...stored, ...(newRows && added.length === 0 ? [blankBatchRow()] : added)]);
}

export type BatchDialogAction =
  | { readonly type: 'setQty'; readonly key: string; readonly qty: string }
  | { readonly type: 'setField'; readonly key: string; readonly field: BatchField; readonly value: string }
  | { readonly type: 'addBatch' }
  | { readonly type: 'removeRow'; readonly key: string }
  | { readonly type: 'setSearch'; readonly search: string }
  | { readonly type: 'setShowOutOfStock'; readonly on: boolean }
  | { readonly type: 'reset'; readonly state: BatchDialogState };

export function reduceBatchDialog(state: BatchDialogState, action: BatchDialogAction): BatchDialogState {
  const { rows } = state;
  switch (action.type) {
    case 'setQty':
      return { ...state, rows: rows.map((row) => (row.key === action.key ? { ...row, qty: action.qty } : row)) };
    case 'setField': {
      const typed = { [action.field]: action.value };
      return {
        ...state,
        rows: rows.map((row) => (row.key === action.key && batchRowEditable(row) ? { ...row, ...typed } : row)),
      };
    }
    case 'addBatch':
      return { ...state, rows: [...rows, blankBatchRow()] };
    case 'removeRow':
      return { ...state, rows: rows.filter((row) => row.key !== action.key || !batchRowEditable(row)) };
    case 'setSearch':
      return { ...state, search: action.search };
    case 'setShowOutOfStock':
      return { ...state, showOutOfStock: action.on };
    case 'reset':
      return action.state;
  }
}

/** The rows to show. Rows with a quantity are never hidden, since they would be saved unseen. */
export function visibleBatchRows(
  state: BatchDialogState,
  list: PickList,
  batches: readonly BatchStock[],
  expired: ReadonlySet<string | null> = new Set(),
): BatchRow[] {
  const offered = new Set(BatchSerial.visible(list, batches, state.showOutOfStock));
  const found = ({ batchNo, modelNo, size, mrp }: BatchRow) => finds(state.search, [batchNo, modelNo, size, mrp]);
  const rows = state.rows.filter(
    (row) => batchRowEditable(row) || row.qty.trim() !== '' || (offered.has(row.existingId ?? '') && found(row)),
  );
  if (list !== 'in_stock') return rows;
  const isGood = (row: BatchRow) => !expired.has(row.existingId);
  return [...rows.filter(isGood), ...rows.filter((row) => !isGood(row))];
}

/** The filled rows as a string, to compare two states of the dialog. */
export function batchDialogContent({ rows }: BatchDialogState): string {
  const filled = rows.filter((row) => row.qty.trim() !== '' || (batchRowEditable(row) && namesBatch(row)));
  return JSON.stringify(filled.map(({ key: _, stock: __, ...typed }) => typed));
}

export const batchDialogTotal = ({ rows }: BatchDialogState): string =>
  sum(rows.map((row) => parseQty(row.qty) ?? zero)).toString();
