import { type EntryKind, listFor, stockSign, visibleRows } from '../ledger/stockEntry';
import { type Decimal, toDecimal, zero } from '../money/decimal';
import { plainDecimal } from '../money/plainDecimal';
import { Rounding } from '../money/rounding';
import { expiresOn, isExpired, storedDate } from './batchDate';
import { fold } from './fold';
import { serialCapacity, serialCount } from './serialCapacity';
import { uuidv5 } from './uuidv5';

/**
 * Namespace of all batch and serial ids. It must never change: two devices would otherwise give the same batch
 * different ids.
 */
export const BATCH_SERIAL_NAMESPACE = 'f0647dd4-78a2-54a1-bed3-dff7c718ba11';

/**
 * Separates the fields that an id is computed from. Folded text never contains it, so different fields cannot run
 * together into the same text.
 */
export const ID_FIELD_SEPARATOR = '\u001f';

/** Maximum lengths in characters. */
export const BATCH_NO_MAX = 40;
export const SERIAL_NO_MAX = 60;

export interface BatchFields {
  readonly companyId: string;
  readonly itemId: string;
  readonly batchNo: string;
  readonly mrp: string | null;
  readonly modelNo: string;
  readonly size: string;
  readonly mfgDate: string | null;
  readonly expDate: string | null;
}

const idOf = (companyId: string, itemId: string, ...fields: string[]) =>
  uuidv5(
    BATCH_SERIAL_NAMESPACE,
    [companyId.trim().toLowerCase(), itemId.trim().toLowerCase(), ...fields].join(ID_FIELD_SEPARATOR),
  );

/** The fields that distinguish a batch from the other batches of its item. The batch number comes first. */
export function batchDetails({ batchNo, mrp, modelNo, size, mfgDate, expDate }: Omit<BatchFields, 'companyId'>) {
  const price = mrp?.trim();
  return [
    fold(batchNo),
    price ? Rounding.fixed(toDecimal(price), 4) : '',
    fold(modelNo),
    fold(size),
    mfgDate?.trim() ?? '',
    expDate?.trim() ?? '',
  ];
}

/**
 * Id of a batch, computed from its fields. If two devices record the same batch while offline, their rows get the same
 * id and merge.
 */
const batchId = (batch: BatchFields): string => idOf(batch.companyId, batch.itemId, ...batchDetails(batch));

const serialId = (companyId: string, itemId: string, serialNo: string): string =>
  idOf(companyId, itemId, fold(serialNo));

/** Adds up movements by key, in the order in which the keys first appear. */
function stockBy(moves: readonly { key: string; qtyDelta: string }[]): Map<string, string> {
  const sums = new Map<string, Decimal>();
  for (const { key, qtyDelta } of moves) {
    sums.set(key, (sums.get(key) ?? zero).plus(toDecimal(qtyDelta.trim())));
  }
  return new Map(Array.from(sums, ([key, sum]) => [key, sum.toString()]));
}

interface BatchQty {
  readonly batchId: string;
  readonly qty: string;
}

/**
 * Turns the quantities of a batch dialog into document lines. `invalid` holds the indexes of rows whose quantity is not
 * a number.
 */
function fanOut(rows: readonly BatchQty[]): { lines: BatchQty[]; invalid: number[] } {
  const lines: BatchQty[] = [];
  const invalid: number[] = [];
  for (const [index, row] of rows.entries()) {
    const qty = row.qty.trim();
    if (qty === '') continue;
    const number = plainDecimal(qty);
    if (!number) invalid.push(index);
    else if (number.gt(0)) lines.push({ batchId: row.batchId, qty });
  }
  return { lines, invalid };
}

interface TrackedLine {
  readonly itemId: string;
  readonly qty: string;
  readonly freeQty?: string;
  readonly batchId?: string | null;
  readonly serialNos?: readonly string[];
}

interface TrackedMove {
  readonly line: number;
  readonly itemId: string;
  readonly batchId: string | null;
  readonly qtyDelta: string;
}

export interface SerialMove {
  readonly line: number;
  readonly itemId: string;
  readonly serialId: string;
  readonly serialNo: string;
  readonly qtyDelta: -1 | 1;
}

/**
 * The stock movements of a document's lines, and the movements of the serial numbers on these lines. A serial number
 * moves even if the quantity of its line is 0.
 */
function postings(
  companyId: string,
  kind: EntryKind,
  lines: readonly TrackedLine[],
): { stock: TrackedMove[]; serials: SerialMove[] } {
  const stock: TrackedMove[] = [];
  const serials: SerialMove[] = [];
  const sign = stockSign(kind);
  if (sign === 0) return { stock, serials };
  for (const [line, { itemId, qty, freeQty = '', batchId = null, serialNos = [] }] of lines.entries()) {
    if (itemId === '') continue;
    const total = toDecimal(qty.trim() || '0').plus(toDecimal(freeQty.trim() || '0'));
    if (!total.isZero()) stock.push({ line, itemId, batchId, qtyDelta: total.times(sign).toString() });
    for (const serialNo of serialNos) {
      serials.push({ line, itemId, serialId: serialId(companyId, itemId, serialNo), serialNo, qtyDelta: sign });
    }
  }
  return { stock, serials };
}

export const BatchSerial = {
  fold,
  batchId,
  serialId,
  stockBy,
  fanOut,
  serialCapacity,
  serialCount,
  expiresOn,
  isExpired,
  storedDate,
  listFor,
  visible: visibleRows,
  stockSign,
  postings,
};
