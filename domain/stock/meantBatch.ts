import { toDecimal } from '../money/decimal';
import { isDateShaped } from '../shared/dateShape';
import { type BatchFields, batchDetails } from './batchSerial';

type Details = Omit<BatchFields, 'companyId'>;

/**
 * A stored batch. Its id was computed from the details that it was first entered with, and stays the same when they are
 * corrected.
 */
export interface KnownBatch extends Details {
  readonly id: string;
  /** Decimal as text. */
  readonly stock: string;
}

const keyOf = (batch: Details) => JSON.stringify(batchDetails(batch));

/** Whether only the batch number was entered. */
export function isNumberAlone(batch: Details): boolean {
  const [number, ...details] = batchDetails(batch);
  return Boolean(number) && !details.some(Boolean);
}

/** The stored batch of the same item with exactly these details. */
export function sameBatch<Known extends KnownBatch>(batch: Details, known: readonly Known[]): Known | null {
  const key = keyOf(batch);
  return known.find((each) => each.itemId === batch.itemId && keyOf(each) === key) ?? null;
}

/**
 * Compares a detail of two batches, e.g. their expiry dates. A date that was entered as a month is stored as the first
 * day of the month, so it matches any day of that month.
 */
function sameDetail(one: string, other: string): boolean {
  const isMonth = isDateShaped(one) && isDateShaped(other) && [one, other].some((date) => date.endsWith('-01'));
  return one === other || (isMonth && one.slice(0, 7) === other.slice(0, 7));
}

/**
 * Whether two entries can mean the same batch: they have the same number, and no detail differs. A detail that one of
 * them lacks matches anything.
 */
export function mayBeBatch(one: Details, other: Details): boolean {
  const [[number, ...details], [otherNumber, ...others]] = [batchDetails(one), batchDetails(other)];
  return number === otherNumber && details.every((own, at) => !own || !others[at] || sameDetail(own, others[at]));
}

/**
 * The stored batches that a typed batch can mean. Users often leave out details such as the MRP. Without this search, a
 * sale could create a second batch instead of using the one in stock.
 */
export function batchesMeant<Known extends KnownBatch>(entered: Details, known: readonly Known[]): Known[] {
  const same = sameBatch(entered, known);
  if (same && !isNumberAlone(entered)) return [same];
  const candidates = entered.batchNo.trim()
    ? known.filter((each) => each.itemId === entered.itemId && mayBeBatch(entered, each))
    : [];
  const inStock = candidates.filter(({ stock }) => toDecimal(stock).gt(0));
  // If no batch is in stock, sold-out batches are considered, but not those with only a number: a sale may have created
  // them, although they were never received.
  const possible = inStock.length > 0 ? inStock : candidates.filter((each) => !isNumberAlone(each));
  const exact = possible.filter((each) => {
    const details = batchDetails(each);
    return batchDetails(entered).every((detail, at) => !detail || detail === details[at]);
  });
  const matches = exact.length > 0 ? exact : possible;
  return same && matches.length !== 1 ? [same] : matches;
}
