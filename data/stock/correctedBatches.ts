import { toDecimal } from '@/domain/money/decimal';
import { batchDetails } from '@/domain/stock/batchSerial';
import { isNumberAlone, type KnownBatch, sameBatch } from '@/domain/stock/meantBatch';
import type { DbTransaction } from '../store/database';
import { type Stamps, updateRow } from '../store/rowStamp';
import { sql } from '../store/sql';
import { batchFields, type LineBatch } from './batches';
import { BatchSerialRepository, type BatchStock } from './batchSerialRepository';

/** An entry that brings goods in, about to be written, maybe anew. */
export interface ReceivingEntry {
  readonly companyId: string;
  readonly sourceId: string;
  /** The batches that it brought in before. */
  readonly before: readonly string[];
  readonly after: readonly { readonly itemId?: string | null; readonly batch?: LineBatch | null }[];
}

/** Goods that came back from a customer were brought in by whoever sold them first. */
async function isBroughtInElsewhere(tx: DbTransaction, { companyId, sourceId }: ReceivingEntry, batchId: string) {
  const query = sql`SELECT m.source_id FROM stock_movements m LEFT JOIN invoices d ON d.id = m.source_id
    WHERE m.company_id = ${companyId} AND m.batch_id = ${batchId} AND m.source_id <> ${sourceId}
      AND d.doc_type IS NOT 'credit_note'
    GROUP BY m.source_id HAVING ROUND(SUM(CAST(m.qty_delta AS REAL)), 4) > 0 LIMIT 1`;
  return (await tx.getOptional(query.sql, query.params)) !== null;
}

/** A purchase that was deleted, to be entered anew, has left behind what was sold of it. */
async function hasLostPurchase(tx: DbTransaction, companyId: string, { id, stock }: BatchStock): Promise<boolean> {
  if (!toDecimal(stock).lt(0)) return false;
  const query = sql`SELECT 1 FROM stock_movements m JOIN invoices d ON d.id = m.source_id
    WHERE m.company_id = ${companyId} AND m.batch_id = ${id} AND d.doc_type = 'purchase' AND d.deleted_at IS NOT NULL LIMIT 1`;
  return (await tx.getOptional(query.sql, query.params)) !== null;
}

type Details = Omit<KnownBatch, 'id' | 'stock'>;
const isSameNumber = (one: Details, other: Details) =>
  one.itemId === other.itemId && batchDetails(one)[0] === batchDetails(other)[0];

/**
 * A detail that is corrected where a batch came in is corrected on the batch, which keeps its id. As a new batch it would
 * leave behind what was sold of it, in one that never came in. A purchase that is entered after the first sale gives its
 * details to the number that was sold. A batch that came in elsewhere too stays as it is, and so does what was sold of it:
 * gives whether any of that now lacks its goods. Comes after the entry was taken off the books, and before it is written again.
 */
export async function correctBatches(tx: DbTransaction, stamps: Stamps, entry: ReceivingEntry): Promise<boolean> {
  const { companyId, before, after } = entry;
  const entered = after.flatMap(({ itemId, batch }) => (itemId && batch ? { itemId, ...batchFields(batch) } : []));
  if (entered.length === 0) return false;
  const query = BatchSerialRepository.knownBatchesQuery(companyId, [...new Set(entered.map(({ itemId }) => itemId))]);
  const known = BatchSerialRepository.mapBatches(await tx.getAll(query.sql, query.params));

  const kept = new Set(entered.map((batch) => sameBatch(batch, known)?.id));
  const gone = new Set(known.filter(({ id }) => before.includes(id) && !kept.has(id)));
  const fresh = new Map(
    entered
      .filter((batch) => !sameBatch(batch, known))
      .map((batch) => [JSON.stringify([batch.itemId, ...batchDetails(batch)]), batch]),
  );
  const orphans = new Set<BatchStock>();
  for (const each of fresh.size > 0 ? known : []) if (await hasLostPurchase(tx, companyId, each)) orphans.add(each);
  for (const batch of fresh.values()) {
    const ofItem = [...gone].filter(({ itemId }) => itemId === batch.itemId);
    const others = [...fresh.values()].filter(({ itemId }) => itemId === batch.itemId);
    const former: BatchStock | undefined =
      ofItem.find((each) => isSameNumber(each, batch)) ??
      known.find(
        (each) => (isNumberAlone(each) || orphans.has(each)) && !kept.has(each.id) && isSameNumber(each, batch),
      ) ??
      (ofItem.length === 1 && others.length === 1 ? ofItem[0] : undefined);
    if (!former || (await isBroughtInElsewhere(tx, entry, former.id))) continue;
    gone.delete(former);
    orphans.delete(former);
    const { batchNo, mrp, modelNo, size, mfgDate, expDate } = batch;
    const details = { batch_no: batchNo, mrp, model_no: modelNo, size, mfg_date: mfgDate, exp_date: expDate };
    await updateRow(tx, 'item_batches', former.id, details, stamps);
  }
  return [...gone].some(({ stock }) => toDecimal(stock).lt(0));
}
