import { toDecimal } from '../money/decimal';
import { type BatchFields, BatchSerial, batchDetails } from './batchSerial';
import { fold } from './fold';

/** A batch on file. Its id is that of the details with which it came in, also after one of them was corrected. */
export interface KnownBatch extends Omit<BatchFields, 'companyId'> {
  readonly id: string;
  /** Decimal text. */
  readonly stock: string;
}

const keyOf = (batch: Omit<BatchFields, 'companyId'>) => JSON.stringify(batchDetails(batch));

/** Nothing but the number was entered. */
export function isNumberAlone(batch: Omit<BatchFields, 'companyId'>): boolean {
  const [number, ...details] = batchDetails(batch);
  return Boolean(number) && !details.some(Boolean);
}

/** The batch of the item that has precisely these details. */
export function sameBatch<Known extends KnownBatch>(
  batch: Omit<BatchFields, 'companyId'>,
  known: readonly Known[],
): Known | null {
  const key = keyOf(batch);
  return known.find((each) => each.itemId === batch.itemId && keyOf(each) === key) ?? null;
}

/**
 * Those that a number alone may mean: the ones in stock. Of those that are sold out, whatever is known by more than its number
 * has once come in.
 */
export function batchesOfNumber<Known extends KnownBatch>(
  { itemId, batchNo }: Pick<BatchFields, 'itemId' | 'batchNo'>,
  known: readonly Known[],
): Known[] {
  const numbered = known.filter((each) => each.itemId === itemId && fold(each.batchNo) === fold(batchNo));
  const held = numbered.filter(({ stock }) => toDecimal(stock).gt(0));
  return held.length > 0 ? held : numbered.filter((each) => !isNumberAlone(each));
}

/**
 * The batch on file that an entry means; null for a new one. A number that is typed alone is the batch that has it: taken for
 * one without an expiry, it would be sold out of nothing beside a batch that never gets empty. Of the batches that a changed
 * entry `had`, the same number is the same one still.
 */
export function meantBatch<Known extends KnownBatch>(
  batch: BatchFields,
  known: readonly Known[],
  had: readonly string[] = [],
): Known | null {
  const own = known.filter(({ itemId }) => itemId === batch.itemId);
  const same = sameBatch(batch, own) ?? own.find(({ id }) => id === BatchSerial.batchId(batch)) ?? null;
  if (!isNumberAlone(batch) || (same && had.includes(same.id))) return same;
  const [one, another] = batchesOfNumber(batch, own);
  return one && !another ? one : same;
}
