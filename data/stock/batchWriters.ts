import { BatchSerial } from '@/domain/stock/batchSerial';
import type { RowWriter } from '../finalizer/records';
import type { TableName } from '../schema/schema';
import type { DbReader, DbTransaction } from '../store/database';
import { int, text } from '../store/rowReaders';
import { insertRows } from '../store/sql';
import { batchFields, type LineBatch } from './batches';

export interface SerialMovementSource {
  readonly orgId: string;
  readonly companyId: string;
  readonly sourceType: string;
  readonly sourceId: string;
  /** Timestamp. */
  readonly movedAt: string;
}

export interface SerialMovement {
  readonly itemId: string;
  readonly serialId: string;
  /** Id of the godown. */
  readonly branchId: string;
  /** A whole number. Above 0 adds stock, below 0 removes it. */
  readonly qtyDelta: number;
  /** Id of the document line or stock movement that this movement belongs to. */
  readonly sourceLineId: string | null;
}

function stamp(writer: RowWriter, orgId: string, companyId: string) {
  return {
    org_id: orgId,
    company_id: companyId,
    hlc: writer.hlc(),
    sync_status: 'pending',
    created_at: writer.now,
    updated_at: writer.now,
  };
}

/**
 * Returns the entries whose id is not in the table yet. If several have the same id, only the first is returned.
 * Deleted rows still occupy their id.
 */
async function notStored<T>(
  db: DbReader,
  table: TableName,
  entries: readonly (readonly [id: string, entry: T])[],
): Promise<[string, T][]> {
  const first = new Map<string, T>();
  for (const [id, entry] of entries) if (!first.has(id)) first.set(id, entry);
  const ids = [...first.keys()];
  if (ids.length === 0) return [];
  const stored = await db.getAll(`SELECT id FROM ${table} WHERE id IN (${ids.map(() => '?').join(', ')})`, ids);
  const known = new Set(stored.map((row) => text(row, 'id')));
  return [...first].filter(([id]) => !known.has(id));
}

export interface BatchToEnsure {
  readonly itemId: string;
  readonly batchId: string;
  readonly batch: LineBatch;
}

/**
 * Inserts batches that are not stored yet. "b-7" and "B-7" are the same batch, which keeps the spelling of its first
 * entry.
 */
export async function ensureBatches(
  db: DbTransaction,
  writer: RowWriter,
  orgId: string,
  companyId: string,
  batches: readonly BatchToEnsure[],
): Promise<void> {
  const entries = batches.map((entry) => [entry.batchId, entry] as const);
  const rows = (await notStored(db, 'item_batches', entries)).map(([id, { itemId, batch }]) => {
    const { batchNo, mrp, modelNo, size, mfgDate, expDate } = batchFields(batch);
    return {
      id,
      item_id: itemId,
      batch_no: batchNo,
      mrp,
      model_no: modelNo,
      size,
      mfg_date: mfgDate,
      exp_date: expDate,
      ...stamp(writer, orgId, companyId),
    };
  });
  await insertRows(db, 'item_batches', rows);
}

export function ensureBatch(
  db: DbTransaction,
  writer: RowWriter,
  orgId: string,
  companyId: string,
  itemId: string,
  batchId: string,
  batch: LineBatch,
): Promise<void> {
  return ensureBatches(db, writer, orgId, companyId, [{ itemId, batchId, batch }]);
}

/** Inserts serial numbers that are not stored yet, and returns the ids of all. */
export async function ensureSerials(
  db: DbTransaction,
  writer: RowWriter,
  orgId: string,
  companyId: string,
  serials: readonly { readonly itemId: string; readonly serialNo: string }[],
): Promise<string[]> {
  const entries = serials.map(
    (serial) => [BatchSerial.serialId(companyId, serial.itemId, serial.serialNo), serial] as const,
  );
  const rows = (await notStored(db, 'item_serials', entries)).map(([id, { itemId, serialNo }]) => ({
    id,
    item_id: itemId,
    serial_no: serialNo,
    ...stamp(writer, orgId, companyId),
  }));
  await insertRows(db, 'item_serials', rows);
  return entries.map(([id]) => id);
}

export async function ensureSerial(
  db: DbTransaction,
  writer: RowWriter,
  orgId: string,
  companyId: string,
  itemId: string,
  serialNo: string,
): Promise<string> {
  const [id = ''] = await ensureSerials(db, writer, orgId, companyId, [{ itemId, serialNo }]);
  return id;
}

/** Writes one row per unit: a quantity of -3 becomes three rows of -1. */
export async function writeSerialMovements(
  db: DbTransaction,
  writer: RowWriter,
  source: SerialMovementSource,
  movements: readonly SerialMovement[],
): Promise<void> {
  const rows = movements.flatMap((movement) =>
    Array.from({ length: Math.abs(movement.qtyDelta) }, () => ({
      id: writer.uuid(),
      item_id: movement.itemId,
      serial_id: movement.serialId,
      branch_id: movement.branchId,
      qty_delta: Math.sign(movement.qtyDelta),
      source_type: source.sourceType,
      source_id: source.sourceId,
      source_line_id: movement.sourceLineId,
      moved_at: source.movedAt,
      device_id: writer.deviceId,
      ...stamp(writer, source.orgId, source.companyId),
    })),
  );
  await insertRows(db, 'serial_movements', rows);
}

/** Returns movements that reverse the serial movements of a source, as far as they are still in effect. */
export async function serialReversal(
  db: DbReader,
  sourceId: string,
  sourceTypes: readonly string[],
  itemId?: string,
): Promise<SerialMovement[]> {
  const rows = await db.getAll(
    `SELECT item_id, serial_id, branch_id, -SUM(qty_delta) AS reversal FROM serial_movements
      WHERE source_id = ? AND source_type IN (${sourceTypes.map(() => '?').join(', ')}) ${itemId ? 'AND item_id = ?' : ''}
      GROUP BY item_id, serial_id, branch_id HAVING SUM(qty_delta) <> 0
      ORDER BY MIN(created_at), serial_id`,
    [sourceId, ...sourceTypes, ...(itemId ? [itemId] : [])],
  );
  return rows.map((row) => ({
    itemId: text(row, 'item_id'),
    serialId: text(row, 'serial_id'),
    branchId: text(row, 'branch_id'),
    qtyDelta: int(row, 'reversal') ?? 0,
    sourceLineId: null,
  }));
}
