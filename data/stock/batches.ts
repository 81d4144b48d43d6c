import type { Decimal } from '@/domain/money/decimal';
import { isDateShaped } from '@/domain/shared/dateShape';
import { BATCH_NO_MAX, BatchSerial, SERIAL_NO_MAX } from '@/domain/stock/batchSerial';
import { batchesMeant, isNumberAlone, type KnownBatch, sameBatch } from '@/domain/stock/meantBatch';
import type { AgreedLine } from '../documents/agreedTerms';
import type { DbReader, Row } from '../store/database';
import { jsonTexts, readJson } from '../store/jsonText';
import { str } from '../store/rowReaders';
import { sql } from '../store/sql';
import { BatchSerialRepository, type BatchStock, type ItemTracking } from './batchSerialRepository';

/** The batch on a document line or stock entry. */
export interface LineBatch {
  /**
   * Id of the stored batch. It stays the same when the batch's details are corrected. Absent if it is not known, e.g.
   * because the details were typed.
   */
  readonly id?: string;
  readonly batchNo: string;
  /** Decimal text. Empty means none. */
  readonly mrp?: string | null;
  readonly modelNo?: string | null;
  readonly size?: string | null;
  /** YYYY-MM-DD. Empty means none. */
  readonly mfgDate?: string | null;
  readonly expDate?: string | null;
}

export interface BatchSerialLine {
  readonly itemId?: string | null;
  /** In the line's unit. So is `freeQty`. */
  readonly qty: Decimal;
  readonly freeQty?: Decimal | null;
  /** How many of the line's units make one base unit. Absent, 0 or less means 1. */
  readonly unitFactor?: Decimal | null;
  readonly batch?: LineBatch | null;
  readonly serialNos?: readonly string[] | null;
  /** How the item was tracked when the line was first entered. Absent means as the item is tracked now. */
  readonly agreed?: Pick<AgreedLine, 'tracking' | 'serialFactor'> | null;
}

export interface ResolvedBatchSerial {
  readonly batch: LineBatch | null;
  readonly batchId: string | null;
  /** The batch details as JSON, as they are stored with the line. */
  readonly snapshot: string | null;
  readonly serialNos: readonly string[];
}

export type BatchSerialProblem =
  | 'batch_without_item'
  | 'batch_not_tracked'
  | 'batch_no_too_long'
  | 'batch_field_too_long'
  | 'batch_mrp_invalid'
  | 'batch_date_invalid'
  | 'serial_not_tracked'
  | 'serial_no_invalid'
  | 'serial_duplicate'
  | 'serial_count';

/** Maximum length of a batch's model number and size. */
const batchFieldMax = 50;
const unsignedDecimal = /^\d+(\.\d+)?$/;

const trimmedOrNull = (value: string | null | undefined) => value?.trim() || null;
const codePoints = (value: string) => [...value].length;

/** The batch's fields as they are stored. The id of a new batch is computed from them. */
export function batchFields(batch: LineBatch) {
  return {
    batchNo: batch.batchNo,
    mrp: trimmedOrNull(batch.mrp),
    modelNo: batch.modelNo ?? '',
    size: batch.size ?? '',
    mfgDate: trimmedOrNull(batch.mfgDate),
    expDate: trimmedOrNull(batch.expDate),
  };
}

/**
 * Id of a batch. If `batch` has none, the id is computed from its details, so that all devices give the batch the same
 * id.
 */
export function lineBatchId(companyId: string, itemId: string, batch: LineBatch): string {
  return batch.id ?? BatchSerial.batchId({ companyId, itemId, ...batchFields(batch) });
}

export function batchSnapshot(batch: LineBatch): string {
  const { batchNo, mrp, modelNo, size, mfgDate, expDate } = batchFields(batch);
  return JSON.stringify({ batch_no: batchNo, mrp, model_no: modelNo, size, mfg: mfgDate, exp: expDate });
}

export function parseBatchSnapshot(json: string | null): LineBatch | null {
  const stored = readJson(json) as Record<string, unknown> | null | undefined;
  if (!stored) return null;
  const textOf = (key: string) => (typeof stored[key] === 'string' ? stored[key] : '');
  return {
    batchNo: textOf('batch_no'),
    mrp: textOf('mrp') || null,
    modelNo: textOf('model_no'),
    size: textOf('size'),
    mfgDate: textOf('mfg') || null,
    expDate: textOf('exp') || null,
  };
}

/**
 * The batch on a stored line, with the details from when the line was saved. The batch may have been corrected since,
 * but its id is the same.
 */
export function storedBatch(row: Row): LineBatch | null {
  const [id, details] = [str(row, 'batch_id'), parseBatchSnapshot(str(row, 'batch_snapshot'))];
  return details && id ? { ...details, id } : details;
}

export function parseSerialNos(json: string | null): string[] {
  return jsonTexts(json);
}

const noBatch = { batch: null, batchId: null, snapshot: null };
const untracked: ItemTracking = { trackBatch: false, trackSerial: false, conversionFactor: null };

const trackedAsAgreed = ({ agreed }: BatchSerialLine): ItemTracking | null =>
  agreed?.tracking ? { trackBatch: true, trackSerial: true, conversionFactor: agreed.serialFactor } : null;

async function trackingOf(db: DbReader, lines: readonly BatchSerialLine[]): Promise<Record<string, ItemTracking>> {
  const ids = new Set(lines.filter((line) => line.batch || line.serialNos?.length).map((line) => line.itemId ?? ''));
  if (ids.size === 0) return {};
  const { sql, params } = BatchSerialRepository.trackingQuery([...ids]);
  return BatchSerialRepository.mapTracking(await db.getAll(sql, params));
}

async function knownBatches(db: DbReader, companyId: string, lines: readonly BatchSerialLine[]): Promise<BatchStock[]> {
  const ids = new Set(lines.flatMap(({ itemId, batch }) => (itemId && batch ? itemId : [])));
  if (ids.size === 0) return [];
  const { sql, params } = BatchSerialRepository.knownBatchesQuery(companyId, [...ids]);
  return BatchSerialRepository.mapBatches(await db.getAll(sql, params));
}

/**
 * Finds the stored batch that matches the typed details. Returns the typed batch if none matches, and null if several
 * match.
 */
export function namedBatch(itemId: string, batch: LineBatch, known: readonly KnownBatch[]): LineBatch | null {
  const typed = batchFields(batch);
  const [one, another] = batchesMeant({ itemId, ...typed }, known);
  if (another) return null;
  if (!one) return batch;
  const { batchNo, mrp, modelNo, size, mfgDate, expDate } = one;
  return {
    id: one.id,
    batchNo,
    mrp: mrp ?? typed.mrp,
    modelNo: modelNo || typed.modelNo,
    size: size || typed.size,
    mfgDate: mfgDate ?? typed.mfgDate,
    expDate: expDate ?? typed.expDate,
  };
}

/** Finds a batch by the details that it had on an earlier document line, before they were corrected. */
async function batchOnBills(db: DbReader, companyId: string, itemId: string, batch: LineBatch): Promise<string | null> {
  const query = sql`SELECT batch_id FROM invoice_lines WHERE item_id = ${itemId} AND company_id = ${companyId}
    AND batch_snapshot = ${batchSnapshot(batch)} AND batch_id IS NOT NULL ORDER BY created_at DESC LIMIT 1`;
  return str((await db.getOptional(query.sql, query.params)) ?? {}, 'batch_id');
}

/** Finds the stored batch that received goods belong to, or makes the id of a new batch. */
function incomingBatch(
  companyId: string,
  itemId: string,
  batch: LineBatch,
  known: readonly BatchStock[],
  formerBatchIds: readonly string[],
) {
  const fields = { itemId, ...batchFields(batch) };
  const same = sameBatch(fields, known);
  // Uses the stored batch with exactly these details. But if only a batch number was entered, a batch with the same
  // number and further details, e.g. an expiry date, may be meant. `batchesMeant` then chooses the batch, unless this
  // is an edited entry that already had the exact batch.
  if (same && (!isNumberAlone(fields) || formerBatchIds.includes(same.id))) return { batch, batchId: same.id };
  const [one, another] = isNumberAlone(fields) ? batchesMeant(fields, known) : [];
  if (one && !another) return { batch: batchFields(one), batchId: one.id };
  // Computes another id if a stored batch already has this one. That batch got the id from its former details, before
  // they were corrected, and the new goods must not be added to it.
  let batchId = BatchSerial.batchId({ companyId, ...fields });
  while (known.some(({ id }) => id === batchId)) batchId = BatchSerial.batchId({ companyId: batchId, ...fields });
  return { batch, batchId };
}

async function hasMoved(db: DbReader, companyId: string, batchId: string): Promise<boolean> {
  const query = sql`SELECT 1 FROM stock_movements WHERE company_id = ${companyId} AND batch_id = ${batchId} LIMIT 1`;
  return (await db.getOptional(query.sql, query.params)) !== null;
}

/**
 * Finds the stored batch of goods that are not newly received, e.g. on a sale or a customer's return. If there is none,
 * makes the id of a new batch.
 */
async function batchOnFile(
  db: DbReader,
  companyId: string,
  itemId: string,
  batch: LineBatch,
  known: readonly BatchStock[],
) {
  const others = known.filter(({ id }) => id !== batch.id);
  const matching = namedBatch(itemId, batch, others) ?? batch;
  // A batch that has stock movements stays on the line: returned goods must not go to another batch that matches.
  const named = batch.id && matching !== batch && (await hasMoved(db, companyId, batch.id)) ? batch : matching;
  if (named.id) return { batch: named, batchId: named.id };
  const batchId = lineBatchId(companyId, itemId, batch);
  const isKnown = known.some(({ id }) => id === batchId);
  return { batch, batchId: isKnown ? batchId : ((await batchOnBills(db, companyId, itemId, batch)) ?? batchId) };
}

function batchProblem(batch: LineBatch, item: ItemTracking): BatchSerialProblem | null {
  const { batchNo, mrp, modelNo, size, mfgDate, expDate } = batchFields(batch);
  if (!item.trackBatch) return 'batch_not_tracked';
  if (codePoints(batchNo) > BATCH_NO_MAX) return 'batch_no_too_long';
  if (codePoints(modelNo) > batchFieldMax || codePoints(size) > batchFieldMax) return 'batch_field_too_long';
  if (mrp !== null && !unsignedDecimal.test(mrp)) return 'batch_mrp_invalid';
  if ([mfgDate, expDate].some((date) => date !== null && !isDateShaped(date))) return 'batch_date_invalid';
  return null;
}

function serialProblem(
  line: BatchSerialLine,
  serialNos: readonly string[],
  item: ItemTracking,
): BatchSerialProblem | null {
  if (!item.trackSerial) return 'serial_not_tracked';
  const folded = serialNos.map(BatchSerial.fold);
  if (folded.includes('') || serialNos.some((serialNo) => codePoints(serialNo) > SERIAL_NO_MAX)) {
    return 'serial_no_invalid';
  }
  if (new Set(folded).size < folded.length) return 'serial_duplicate';
  const { fits } = BatchSerial.serialCount(
    line.qty.toString(),
    (line.freeQty ?? 0).toString(),
    serialNos.length,
    line.unitFactor?.gt(0) ? line.unitFactor.toString() : '1',
    item.conversionFactor,
  );
  return fits ? null : 'serial_count';
}

/**
 * Validates the batches and serial numbers of a document's lines, and finds the ids of the batches. Stops at the first
 * problem.
 */
export async function resolveBatchSerials(
  db: DbReader,
  companyId: string,
  lines: readonly BatchSerialLine[],
  {
    formerBatchIds = [],
    // Whether the goods are newly received: on a purchase, as opening stock or as added stock.
    isReceived = true,
  }: { readonly formerBatchIds?: readonly string[]; readonly isReceived?: boolean } = {},
): Promise<{ lines: ResolvedBatchSerial[]; problem: BatchSerialProblem | null }> {
  const items = await trackingOf(db, lines);
  const known = await knownBatches(db, companyId, lines);
  const resolved: ResolvedBatchSerial[] = [];
  for (const line of lines) {
    const { itemId, batch = null } = line;
    const serialNos = (line.serialNos ?? []).map((serialNo) => serialNo.trim());
    if (!batch && serialNos.length === 0) {
      resolved.push({ ...noBatch, serialNos });
      continue;
    }
    if (!itemId) return { lines: resolved, problem: 'batch_without_item' };
    const item = trackedAsAgreed(line) ?? items[itemId] ?? untracked;
    const problem =
      (batch && batchProblem(batch, item)) || (serialNos.length > 0 ? serialProblem(line, serialNos, item) : null);
    if (problem) return { lines: resolved, problem };
    if (!batch) {
      resolved.push({ ...noBatch, serialNos });
      continue;
    }
    const entered = isReceived
      ? incomingBatch(companyId, itemId, batch, known, formerBatchIds)
      : await batchOnFile(db, companyId, itemId, batch, known);
    resolved.push({ ...entered, snapshot: batchSnapshot(entered.batch), serialNos });
  }
  return { lines: resolved, problem: null };
}
