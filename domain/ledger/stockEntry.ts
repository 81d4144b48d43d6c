import { type DocType, DocTypeSpecs } from '../documents/documentTypes';
import { toDecimal } from '../money/decimal';

/** Opening stock and stock adjustments, which change the stock but are not documents. */
export const StockEntryKind = { opening: 'opening', adjustIn: 'adjust_in', adjustOut: 'adjust_out' } as const;
export type StockEntryKind = (typeof StockEntryKind)[keyof typeof StockEntryKind];

/** Document types and stock entries. All except expenses can have batches and serial numbers. */
export type EntryKind = DocType | StockEntryKind;

/** Which stored batches or serial numbers an entry can pick. */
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

/**
 * Which batches or serial numbers an entry can pick. `newRows` tells whether new batches or serial numbers can be
 * entered as well. Null for a kind of entry without batches and serial numbers.
 */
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

/**
 * Returns the ids of the batches or serial numbers that the user can pick. In the list "in_stock", `showAll` adds those
 * that are out of stock.
 */
export function visibleRows(list: PickList, rows: readonly TrackedRow[], showAll: boolean): string[] {
  return rows.filter((row) => admits[list]?.(row, showAll)).map((row) => row.id);
}

/**
 * 1 if an entry adds stock, and -1 if it removes stock. 0 for entries that do not change stock, such as estimates,
 * orders and expenses.
 */
export function stockSign(kind: EntryKind): -1 | 0 | 1 {
  if (kind === 'adjust_out') return -1;
  if (kind === 'opening' || kind === 'adjust_in') return 1;
  return DocTypeSpecs.find(kind)?.stockSign ?? 0;
}
