import { toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { BatchSerial } from '@/domain/stock/batchSerial';
import type { DbReader, Row } from '../store/database';
import { readQuery } from '../store/readQuery';
import { bool, int, realDec, str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlList } from '../store/sql';
import { onHandSql } from './onHand';

/**
 * Whether an item has batches or serial numbers. `conversionFactor` is the number of secondary units in one base unit.
 */
export interface ItemTracking {
  readonly trackBatch: boolean;
  readonly trackSerial: boolean;
  readonly conversionFactor: string | null;
}

export interface BatchStock {
  readonly id: string;
  readonly itemId: string;
  readonly batchNo: string;
  readonly mrp: string | null;
  readonly modelNo: string;
  readonly size: string;
  /** YYYY-MM-DD. */
  readonly mfgDate: string | null;
  readonly expDate: string | null;
  /** Quantity as decimal text. */
  readonly stock: string;
  /**
   * Whether the batch is on a sale, drafts included. With `knownBatchesQuery`, `sold` and `purchased` are always false.
   */
  readonly sold: boolean;
  readonly purchased: boolean;
}

/** The latest document that a serial number is on. */
export interface LastBill {
  readonly invoiceId: string;
  readonly number: string;
  readonly docType: string;
  /** YYYY-MM-DD. */
  readonly date: string;
}

export interface SerialStock {
  readonly id: string;
  readonly itemId: string;
  readonly serialNo: string;
  /** Usually 1 if in stock, and 0 if not. Below 0, for example, if it was sold before its purchase was entered. */
  readonly stock: number;
  /** The godown that has the piece. Null if the piece is not in stock, or if it may have been transferred. */
  readonly godown?: { readonly id: string; readonly name: string } | null;
  readonly sold: boolean;
  readonly purchased: boolean;
  readonly lastBill: LastBill | null;
  /** Whether the last record that moved the piece took it out of stock. */
  readonly wentOut: boolean;
}

/** Batches and serial numbers in an item's opening stock. */
export interface TrackedOpening {
  readonly batches: readonly { readonly batch: BatchStock; readonly qty: string }[];
  readonly serialNos: readonly string[];
}

const separator = '\u001f';

/**
 * Condition for documents that count as using a batch or serial number. Leaves out cancelled and deleted documents, but
 * not drafts.
 */
const isCounted = "d.deleted_at IS NULL AND d.status IS NOT 'cancelled'";

function trackingQuery(itemIds: readonly string[]): SqlQuery {
  return sql`SELECT id, track_batch, track_serial, conversion_factor FROM items
    WHERE id IN (${sqlList(itemIds.length > 0 ? itemIds : ['none'])})`;
}

function mapTracking(rows: readonly Row[]): Record<string, ItemTracking> {
  return Object.fromEntries(
    rows.map((row) => [
      text(row, 'id'),
      {
        trackBatch: bool(row, 'track_batch'),
        trackSerial: bool(row, 'track_serial'),
        conversionFactor: text(row, 'conversion_factor').trim() || null,
      },
    ]),
  );
}

/** Leaves out the movements of the document that is being edited, since saving it reverses them first. */
const exceptDocument = (documentId: string) => sql`m.source_id IS NOT ${documentId}`;

/** Stock of the batch `b`. The query also needs the batch's item as `i`. */
const batchStock = (changedId: string) =>
  onHandSql(sql`m.company_id = b.company_id AND m.batch_id = b.id AND ${exceptDocument(changedId)}`);

function batchesQuery(companyId: string, itemId: string, changedId = ''): SqlQuery {
  const onBill = (docType: string) => `EXISTS (SELECT 1 FROM invoice_lines l JOIN invoices d ON d.id = l.invoice_id
    WHERE l.batch_id = b.id AND l.deleted_at IS NULL AND d.doc_type = '${docType}' AND ${isCounted})`;
  return sql`SELECT b.*, ${batchStock(changedId)} AS stock, ${raw(onBill('sale'))} AS sold, ${raw(onBill('purchase'))} AS purchased
    FROM item_batches b LEFT JOIN items i ON i.id = b.item_id
    WHERE b.company_id = ${companyId} AND b.item_id = ${itemId} AND b.deleted_at IS NULL
    ORDER BY b.created_at, b.hlc, b.id`;
}

/**
 * The item's stock in all godowns that belongs to no batch, and how much of its opening stock has none. `stock` is below
 * 0 if more was sold without a batch than came in without one.
 */
const withoutBatchQuery = (itemId: string): SqlQuery =>
  sql`SELECT ${onHandSql(sql`m.company_id = i.company_id AND m.item_id = i.id AND m.batch_id IS NULL`)} AS stock,
      ${onHandSql(sql`m.source_id = i.id AND m.batch_id IS NULL`)} AS opening
    FROM items i WHERE i.id = ${itemId}`;

const mapWithoutBatch = ([row = {}]: readonly Row[]) => ({
  stock: realDec(row, 'stock'),
  opening: realDec(row, 'opening'),
});

/** Batches of several items with their stock, to match typed batch details with a stored batch. */
function knownBatchesQuery(companyId: string, itemIds: readonly string[], changedId = ''): SqlQuery {
  return sql`SELECT b.*, ${batchStock(changedId)} AS stock FROM item_batches b LEFT JOIN items i ON i.id = b.item_id
    WHERE b.company_id = ${companyId} AND b.item_id IN (${sqlList(itemIds)}) AND b.deleted_at IS NULL
    ORDER BY b.created_at, b.hlc, b.id`;
}

/** Which of the batches are not in stock. What the document `changedId` took itself counts as in stock. */
const goneBatchesQuery = (ids: readonly string[], changedId: string): SqlQuery =>
  sql`SELECT b.id FROM item_batches b LEFT JOIN items i ON i.id = b.item_id
    WHERE b.id IN (${sqlList(ids)}) AND ${batchStock(changedId)} <= 0`;

/** Adds up quantities as decimals. SQLite would add them as floating-point numbers: 0.1 + 0.2 is not 0.3 there. */
function stockOf(deltas: string): string {
  const moves = deltas.split(',').filter(Boolean);
  const stock = BatchSerial.stockBy(moves.map((qtyDelta) => ({ key: '', qtyDelta }))).get('') ?? '0';
  return Rounding.round(toDecimal(stock), Rounding.line).toFixed();
}

/** Fields by which the batches of an item differ. */
export const batchDetails = (row: Row) => ({
  batchNo: text(row, 'batch_no'),
  mrp: str(row, 'mrp'),
  modelNo: text(row, 'model_no'),
  size: text(row, 'size'),
  mfgDate: str(row, 'mfg_date'),
  expDate: str(row, 'exp_date'),
});

function mapBatch(row: Row): BatchStock {
  return {
    id: text(row, 'id'),
    itemId: text(row, 'item_id'),
    ...batchDetails(row),
    stock: realDec(row, 'stock').toFixed(),
    sold: (int(row, 'sold') ?? 0) > 0,
    purchased: (int(row, 'purchased') ?? 0) > 0,
  };
}

const mapBatches = (rows: readonly Row[]): BatchStock[] => rows.map(mapBatch);

const billFields = raw(['d.id', 'd.number', 'd.doc_type', 'd.doc_date'].join(' || char(31) || '));

/**
 * Sorts the latest document first. On the same day, a purchase counts as older than a sale: it may have been entered
 * later, but the goods were received before they were sold.
 */
const latestFirst = raw(`COALESCE(NULLIF(d.supplier_bill_date, ''), d.doc_date, date(m.moved_at, '+330 minutes')) DESC,
  d.doc_type IS 'purchase'`);

/** Finds serial numbers with their stock, godown and documents, the oldest number first. */
function serialsWhere(condition: SqlQuery, changedId = ''): SqlQuery {
  const ownMovements = sql`m.company_id = s.company_id AND m.serial_id = s.id AND ${exceptDocument(changedId)}`;
  const movements = sql`serial_movements m WHERE ${ownMovements}`;
  // Leaves out documents from which a correction has removed the serial number. They still have movements of this
  // number, but these add up to 0.
  const bills = sql`serial_movements m JOIN invoices d ON d.id = m.source_id
    WHERE ${ownMovements} AND m.source_type = 'invoice' AND ${raw(isCounted)}
      AND (SELECT SUM(o.qty_delta) FROM serial_movements o
        WHERE o.company_id = m.company_id AND o.serial_id = m.serial_id AND o.source_id = m.source_id) <> 0`;
  // The godown where the piece came in last. A transfer names no serial numbers: once goods of this item were
  // transferred out of that godown, nobody knows which pieces went.
  const day = raw(`COALESCE(d.doc_date, date(m.moved_at, '+330 minutes'))`);
  const arrival = sql`SELECT m.branch_id, MAX(CASE WHEN m.qty_delta > 0 THEN ${day} END) AS day
    FROM serial_movements m LEFT JOIN invoices d ON d.id = m.source_id WHERE ${ownMovements}
    GROUP BY m.branch_id HAVING SUM(m.qty_delta) > 0 ORDER BY MAX(m.moved_at) DESC LIMIT 1`;
  const transferredOut = sql`SELECT 1 FROM stock_transfer_lines l JOIN stock_transfers t ON t.id = l.transfer_id
    WHERE l.company_id = s.company_id AND l.item_id = s.item_id AND t.from_branch_id = g.id AND t.deleted_at IS NULL
      AND t.transfer_date >= a.day`;
  return sql`SELECT s.id, s.item_id, s.serial_no,
      (SELECT COALESCE(SUM(m.qty_delta), 0) FROM ${movements}) AS stock,
      (SELECT g.id || char(31) || g.name FROM (${arrival}) a JOIN branches g ON g.id = a.branch_id
        WHERE NOT EXISTS (${transferredOut})) AS godown,
      EXISTS (SELECT 1 FROM ${bills} AND d.doc_type = 'sale') AS sold,
      EXISTS (SELECT 1 FROM ${bills} AND d.doc_type = 'purchase') AS purchased,
      (SELECT ${billFields} FROM ${bills} ORDER BY ${latestFirst}, m.moved_at DESC, m.hlc DESC LIMIT 1) AS last_bill,
      (SELECT SUM(m.qty_delta) FROM serial_movements m LEFT JOIN invoices d ON d.id = m.source_id WHERE ${ownMovements}
        GROUP BY m.source_id HAVING SUM(m.qty_delta) <> 0
        ORDER BY ${latestFirst}, MIN(m.moved_at) DESC, MIN(m.hlc) DESC LIMIT 1) AS last_move
    FROM item_serials s WHERE ${condition} AND s.deleted_at IS NULL ORDER BY s.created_at, s.hlc, s.id`;
}

const serialsQuery = (companyId: string, itemId: string, changedId?: string): SqlQuery =>
  serialsWhere(sql`s.company_id = ${companyId} AND s.item_id = ${itemId}`, changedId);

const serialsByIdQuery = (ids: readonly string[], changedId?: string): SqlQuery =>
  serialsWhere(sql`s.id IN (${sqlList(ids)})`, changedId);

/**
 * Finds a scanned or typed serial number among all items. SQLite's LOWER only changes ASCII letters, so a number that
 * is stored as "É7" is not found.
 */
const serialLookupQuery = (companyId: string, typed: string): SqlQuery =>
  serialsWhere(sql`s.company_id = ${companyId} AND LOWER(TRIM(s.serial_no)) = ${BatchSerial.fold(typed)}`);

/**
 * Finds the items of scanned serial numbers. If two items have the same number, the item in stock comes last, so that
 * `mapSerialOwners` returns it. Deleted items come first: an item that was added twice leaves its numbers behind.
 */
function serialOwnersQuery(companyId: string, typed: readonly string[]): SqlQuery {
  const moves = sql`FROM serial_movements m WHERE m.company_id = s.company_id AND m.serial_id = s.id`;
  const isKept = sql`(SELECT i.deleted_at IS NULL FROM items i WHERE i.id = s.item_id)`;
  return sql`SELECT s.item_id, s.serial_no FROM item_serials s WHERE s.company_id = ${companyId} AND s.deleted_at IS NULL
    AND LOWER(TRIM(s.serial_no)) IN (${sqlList(typed.map((number) => BatchSerial.fold(number)))})
    ORDER BY ${isKept}, (SELECT SUM(m.qty_delta) > 0 ${moves}), (SELECT MAX(m.moved_at) ${moves}),
      s.created_at DESC, s.hlc DESC, s.id DESC`;
}

/** Maps each serial number, as written by `BatchSerial.fold`, to its item. */
function mapSerialOwners(rows: readonly Row[]): Map<string, Pick<SerialStock, 'itemId' | 'serialNo'>> {
  const serials = rows.map((row) => ({ itemId: text(row, 'item_id'), serialNo: text(row, 'serial_no') }));
  return new Map(serials.map((serial) => [BatchSerial.fold(serial.serialNo), serial]));
}

function lastBillOf(joined: string): LastBill | null {
  const [invoiceId, number, docType, date, ...more] = joined.split(separator);
  if (invoiceId === undefined || number === undefined || docType === undefined || date === undefined) return null;
  return more.length === 0 ? { invoiceId, number, docType, date } : null;
}

function mapSerial(row: Row): SerialStock {
  const stock = int(row, 'stock') ?? 0;
  const [id = '', name = ''] = text(row, 'godown').split(separator);
  return {
    id: text(row, 'id'),
    itemId: text(row, 'item_id'),
    serialNo: text(row, 'serial_no'),
    stock,
    godown: stock > 0 && id ? { id, name } : null,
    sold: (int(row, 'sold') ?? 0) > 0,
    purchased: (int(row, 'purchased') ?? 0) > 0,
    lastBill: lastBillOf(text(row, 'last_bill')),
    wentOut: (int(row, 'last_move') ?? 0) < 0,
  };
}

const mapSerials = (rows: readonly Row[]): SerialStock[] => rows.map(mapSerial);

function mapLookup(typed: string): (rows: readonly Row[]) => SerialStock[] {
  const folded = BatchSerial.fold(typed);
  return (rows) => mapSerials(rows).filter((serial) => BatchSerial.fold(serial.serialNo) === folded);
}

/**
 * Quantities of an item's opening stock by batch and serial number, in the order of entry. They include the reversals
 * of earlier opening stock, so a batch that is no longer part of the opening stock adds up to 0.
 */
function openingQuery(itemId: string): SqlQuery {
  return sql`SELECT 'b' AS kind, batch_id AS id, group_concat(qty_delta, ',') AS deltas, NULL AS serial_no,
      MIN(created_at) AS first_at, MIN(hlc) AS first_stamp
    FROM stock_movements
    WHERE source_id = ${itemId} AND source_type IN ('opening', 'reversal') AND batch_id IS NOT NULL GROUP BY batch_id
    UNION ALL
    SELECT 's', m.serial_id, CAST(SUM(m.qty_delta) AS TEXT), s.serial_no, MIN(m.created_at), MIN(m.hlc)
    FROM serial_movements m JOIN item_serials s ON s.id = m.serial_id
    WHERE m.source_id = ${itemId} AND m.source_type IN ('opening', 'reversal') GROUP BY m.serial_id
    ORDER BY first_at, first_stamp`;
}

/** Leaves out batches that are not in `itemBatches`, since they were deleted. */
function mapOpening(itemBatches: readonly BatchStock[]): (rows: readonly Row[]) => TrackedOpening {
  const byId = new Map(itemBatches.map((batch) => [batch.id, batch]));
  return (rows) => {
    const batches: { batch: BatchStock; qty: string }[] = [];
    const serialNos: string[] = [];
    for (const row of rows) {
      const qty = stockOf(text(row, 'deltas'));
      if (!toDecimal(qty).gt(0)) continue;
      const batch = byId.get(text(row, 'id'));
      if (row.kind === 's') serialNos.push(text(row, 'serial_no'));
      else if (batch) batches.push({ batch, qty });
    }
    return { batches, serialNos };
  };
}

/** Reads the batches and serial numbers in an item's opening stock. */
export async function readTrackedOpening(db: DbReader, companyId: string, itemId: string): Promise<TrackedOpening> {
  const batches = await readQuery(db, batchesQuery(companyId, itemId), mapBatches);
  return readQuery(db, openingQuery(itemId), mapOpening(batches));
}

/** Queries for batches and serial numbers, their stock and their documents. */
export const BatchSerialRepository = {
  trackingQuery,
  mapTracking,
  batchesQuery,
  withoutBatchQuery,
  mapWithoutBatch,
  knownBatchesQuery,
  goneBatchesQuery,
  mapBatch,
  mapBatches,
  serialsQuery,
  serialsByIdQuery,
  mapSerial,
  mapSerials,
  serialLookupQuery,
  mapLookup,
  serialOwnersQuery,
  mapSerialOwners,
  openingQuery,
  mapOpening,
} as const;
