import { toDecimal } from '../money/decimal';
import { isDateShaped } from '../shared/dateShape';
import { type BatchFields, batchDetails } from './batchSerial';

type Details = Omit<BatchFields, 'companyId'>;

/** A batch on file. Its id is that of the details with which it came in, also after one of them was corrected. */
export interface KnownBatch extends Details {
  readonly id: string;
  /** Decimal text. */
  readonly stock: string;
}

const keyOf = (batch: Details) => JSON.stringify(batchDetails(batch));

/** Nothing but the number was entered. */
export function isNumberAlone(batch: Details): boolean {
  const [number, ...details] = batchDetails(batch);
  return Boolean(number) && !details.some(Boolean);
}

/** The batch of the item that has precisely these details. */
export function sameBatch<Known extends KnownBatch>(batch: Details, known: readonly Known[]): Known | null {
  const key = keyOf(batch);
  return known.find((each) => each.itemId === batch.itemId && keyOf(each) === key) ?? null;
}

/** A date that is kept to the month is the first of it, and may be any day of that month to somebody who has the whole date. */
function sameDetail(one: string, other: string): boolean {
  const isMonth = isDateShaped(one) && isDateShaped(other) && [one, other].some((date) => date.endsWith('-01'));
  return one === other || (isMonth && one.slice(0, 7) === other.slice(0, 7));
}

/** One number, and no detail that the two tell differently. What one of them leaves out may be anything. */
export function mayBeBatch(one: Details, other: Details): boolean {
  const [[number, ...details], [otherNumber, ...others]] = [batchDetails(one), batchDetails(other)];
  return number === otherNumber && details.every((own, at) => !own || !others[at] || sameDetail(own, others[at]));
}

/**
 * The batches on file that an entry may mean where goods leave: none for a new one, and several where one of them has to be chosen.
 * Taken for another one because its MRP was left out, a batch would be sold out of nothing beside one that never gets empty. What is
 * in stock comes first. Of those that are sold out, whatever is known by more than its number has once come in.
 */
export function batchesMeant<Known extends KnownBatch>(entered: Details, known: readonly Known[]): Known[] {
  const same = sameBatch(entered, known);
  if (same && !isNumberAlone(entered)) return [same];
  const likely = entered.batchNo.trim()
    ? known.filter((each) => each.itemId === entered.itemId && mayBeBatch(entered, each))
    : [];
  const held = likely.filter(({ stock }) => toDecimal(stock).gt(0));
  const possible = held.length > 0 ? held : likely.filter((each) => !isNumberAlone(each));
  const told = possible.filter((each) => {
    const details = batchDetails(each);
    return batchDetails(entered).every((detail, at) => !detail || detail === details[at]);
  });
  const meant = told.length > 0 ? told : possible;
  return same && meant.length !== 1 ? [same] : meant;
}
