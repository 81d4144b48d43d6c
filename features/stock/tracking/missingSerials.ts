import type { LineBatch } from '@/data/stock/batches';
import type { SerialStock } from '@/data/stock/batchSerialRepository';
import type { DocType } from '@/domain/documents/documentTypes';
import { stockSign } from '@/domain/ledger/stockEntry';
import { Decimal, quotient, sum, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { serialCapacity } from '@/domain/stock/serialCapacity';

interface SerialLine {
  readonly tracking?: string | null;
  readonly qty: string;
  readonly freeQty?: string;
  readonly unitFactor?: string;
  readonly serialFactor?: string | null;
  readonly serialNos?: readonly string[];
}

interface BatchLine {
  readonly tracking: string | null;
  readonly batch: LineBatch | null;
}

/**
 * Returns how many units on a bill have no serial number yet (`missing`) and how many need one (`total`), or null if
 * none is missing.
 */
export function serialGap(lines: readonly SerialLine[], freeQtyOn: boolean): { missing: string; total: string } | null {
  const tracked = lines.filter((line) => line.tracking === 'serial');
  const total = sum(
    tracked.map(({ qty, freeQty = '', unitFactor, serialFactor }) =>
      toDecimal(serialCapacity(qty, freeQtyOn ? freeQty : '', unitFactor, serialFactor)),
    ),
  );
  const missing = total.minus(tracked.reduce((count, line) => count + (line.serialNos?.length ?? 0), 0));
  return missing.gt(0) ? { missing: missing.toString(), total: total.toString() } : null;
}

/**
 * Returns how many lines of a document lack a batch. Null if none does, or if the document moves no stock, e.g. an
 * estimate.
 */
export function batchGap(
  { docType, lines }: { readonly docType: DocType; readonly lines: readonly BatchLine[] },
  batchesOn: boolean,
): { count: number } | null {
  const count = lines.filter(({ tracking, batch }) => tracking === 'batch' && !batch).length;
  return batchesOn && stockSign(docType) !== 0 && count > 0 ? { count } : null;
}

/**
 * How far a stock, in boxes, may be from a whole number of pieces. Pieces are stored as rounded fractions of a box, and
 * the rounding errors of a few quantities add up.
 */
const lostDigits = 0.0003;

/**
 * Returns how many serial numbers a stock can have. A stock of 0.9167 boxes of 12 counts as 11 pieces, since a stock is
 * rounded to four decimals.
 */
export function numberedUnits(stock: Decimal, itemFactor: string | null): Decimal {
  const factor = toDecimal(itemFactor ?? '1');
  const pieces = Rounding.round(stock.times(factor), 0);
  return factor.gt(1) && quotient(pieces, factor).minus(stock).abs().lte(lostDigits)
    ? pieces
    : toDecimal(serialCapacity(stock.toString(), '', '1', itemFactor));
}

/** The number of pieces in an item's stock that have no serial number. */
export function unitsWithoutSerial(
  stock: Decimal | null,
  serials: readonly Pick<SerialStock, 'stock'>[],
  itemFactor: string | null = null,
): string {
  const numbered = serials.reduce((count, serial) => count + Math.max(serial.stock, 0), 0);
  return Decimal.max(numberedUnits(stock ?? zero, itemFactor).minus(numbered), zero).toString();
}
