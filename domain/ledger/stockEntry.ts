import { type DocType, DocTypeSpecs } from '../documents/documentTypes';
import { toDecimal } from '../money/decimal';

/** The stock entries that are not documents. */
export const StockEntryKind = { opening: 'opening', adjustIn: 'adjust_in', adjustOut: 'adjust_out' } as const;
export type StockEntryKind = (typeof StockEntryKind)[keyof typeof StockEntryKind];

/** Whatever moves batches and serial numbers. */
export type EntryKind = DocType | StockEntryKind;

/** The existing batches or serial numbers that an entry picks from. */
export type PickList = 'in_stock' | 'sold' | 'purchased' | 'all';

const pickLists: Readonly<Record<EntryKind, PickList | null>> = {
  sale: 'in_stock',
  estimate: 'in_stock',
  proforma: 'in_stock',
  sale_order: 'in_stock',
  challan: 'in_stock',
  adjust_out: 'in_stock',
  credit_note: 'sold',
  debit_note: 'purchased',
  purchase: 'all',
  purchase_order: 'all',
  opening: 'all',
  adjust_in: 'all',
  expense: null,
};

/** Null for a kind that carries no batches or serial numbers. `newRows`: unknown ones may be entered. */
export function listFor(kind: EntryKind): { list: PickList; newRows: boolean } | null {
  const list = pickLists[kind] ?? null;
  return list && { list, newRows: list === 'all' };
}

interface TrackedRow {
  readonly id: string;
  readonly stock: string;
  readonly sold: boolean;
  readonly purchased: boolean;
}

const admits: Readonly<Record<PickList, (row: TrackedRow, showAll: boolean) => boolean>> = {
  in_stock: (row, showAll) => showAll || toDecimal(row.stock.trim()).gt(0),
  sold: (row) => row.sold,
  purchased: (row) => row.purchased,
  all: () => true,
};

/** The ids that a list offers; `showAll` adds what is out of stock. */
export function visibleRows(list: PickList, rows: readonly TrackedRow[], showAll: boolean): string[] {
  return rows.filter((row) => admits[list]?.(row, showAll)).map((row) => row.id);
}

/** Estimates, orders, challans and expenses move no stock. */
export function stockSign(kind: EntryKind): -1 | 0 | 1 {
  if (kind === 'adjust_out') return -1;
  if (kind === 'opening' || kind === 'adjust_in') return 1;
  return DocTypeSpecs.find(kind)?.stockSign ?? 0;
}
