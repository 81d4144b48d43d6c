import { toDecimal } from '@/domain/money/decimal';
import { batchDetails } from '@/domain/stock/batchSerial';
import { isNumberAlone, type KnownBatch, sameBatch } from '@/domain/stock/meantBatch';
import type { DbTransaction } from '../store/database';
import { type Stamps, updateRow } from '../store/rowStamp';
import { sql } from '../store/sql';
import { batchFields, type LineBatch } from './batches';
import { BatchSerialRepository, type BatchStock } from './batchSerialRepository';

/**
 * A purchase, opening stock or adjustment that receives goods and is about to be saved, either for the first time or
 * after an edit.
 */
export interface ReceivingEntry {
  readonly companyId: string;
  readonly sourceId: string;
  /** Ids of the batches that the entry received when it was last saved. */
  readonly before: readonly string[];
  readonly after: readonly { readonly itemId?: string | null; readonly batch?: LineBatch | null }[];
}

/**
 * Whether the batch was also received by another entry. Returns of customers do not count, since they only bring back
 * goods that were received before.
 */
async function isReceivedElsewhere(tx: DbTransaction, { companyId, sourceId }: ReceivingEntry, batchId: string) {
  const query = sql`SELECT m.source_id FROM stock_movements m LEFT JOIN invoices d ON d.id = m.source_id
    WHERE m.company_id = ${companyId} AND m.batch_id = ${batchId} AND m.source_id <> ${sourceId}
      AND d.doc_type IS NOT 'credit_note'
    GROUP BY m.source_id HAVING ROUND(SUM(CAST(m.qty_delta AS REAL)), 4) > 0 LIMIT 1`;
  return (await tx.getOptional(query.sql, query.params)) !== null;
}

/**
 * Whether the batch has a negative stock and its purchase was deleted. A new purchase may then be the deleted one,
 * entered again.
 */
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
 * Updates stored batches whose details were corrected on a purchase, opening stock or adjustment. Otherwise the entry
 * would get a new batch, and goods that were already sold would stay in the old one. Call it after the entry's former
 * movements were reversed.
 */
export async function correctBatches(tx: DbTransaction, stamps: Stamps, entry: ReceivingEntry): Promise<boolean> {
  const { companyId, before, after } = entry;
  const entered = after.flatMap(({ itemId, batch }) => (itemId && batch ? { itemId, ...batchFields(batch) } : []));
  if (entered.length === 0) return false;
  const query = BatchSerialRepository.knownBatchesQuery(companyId, [...new Set(entered.map(({ itemId }) => itemId))]);
  const known = BatchSerialRepository.mapBatches(await tx.getAll(query.sql, query.params));

  const kept = new Set(entered.map((batch) => sameBatch(batch, known)?.id));
  const dropped = new Set(known.filter(({ id }) => before.includes(id) && !kept.has(id)));
  const newDetails = new Map(
    entered
      .filter((batch) => !sameBatch(batch, known))
      .map((batch) => [JSON.stringify([batch.itemId, ...batchDetails(batch)]), batch]),
  );
  const withoutPurchase = new Set<BatchStock>();
  for (const each of newDetails.size > 0 ? known : [])
    if (await hasLostPurchase(tx, companyId, each)) withoutPurchase.add(each);
  for (const batch of newDetails.values()) {
    const droppedOfItem = [...dropped].filter(({ itemId }) => itemId === batch.itemId);
    const newOfItem = [...newDetails.values()].filter(({ itemId }) => itemId === batch.itemId);
    const former: BatchStock | undefined =
      droppedOfItem.find((each) => isSameNumber(each, batch)) ??
      known.find(
        (each) => (isNumberAlone(each) || withoutPurchase.has(each)) && !kept.has(each.id) && isSameNumber(each, batch),
      ) ??
      (droppedOfItem.length === 1 && newOfItem.length === 1 ? droppedOfItem[0] : undefined);
    if (!former || (await isReceivedElsewhere(tx, entry, former.id))) continue;
    dropped.delete(former);
    withoutPurchase.delete(former);
    const { batchNo, mrp, modelNo, size, mfgDate, expDate } = batch;
    const details = { batch_no: batchNo, mrp, model_no: modelNo, size, mfg_date: mfgDate, exp_date: expDate };
    await updateRow(tx, 'item_batches', former.id, details, stamps);
  }
  // Returns true if the entry no longer contains one of its former batches, and the stock of that batch is now below 0,
  // e.g. because some of its goods were sold.
  return [...dropped].some(({ stock }) => toDecimal(stock).lt(0));
}
