import type { DbReader, Row } from './database';
import { int, str, text } from './rowReaders';

const SYNCED_SQL = `SELECT COALESCE(
    (SELECT through FROM sync_progress LIMIT 1),
    (SELECT CAST(MIN(last_applied_op) AS TEXT) FROM ps_buckets WHERE name <> '$local')
  ) AS op`;

/**
 * Returns the id of the last server change that this device's rows include, or null before the first download. The id
 * stays the same while a change waits for upload, since the sync client applies the company's downloaded rows only once
 * the upload queue is empty.
 */
export async function syncedThrough(db: DbReader): Promise<string | null> {
  return str(await db.get(SYNCED_SQL), 'op');
}

// Reads only the sync buckets that contain the company's rows. Notices have a bucket of their own, which is downloaded
// first.
const REACHED_SQL = `SELECT COALESCE(MAX(last_op), 0) AS op FROM ps_buckets WHERE name GLOB 'company[[]*'`;

/** Number of the last downloaded sync operation on the company's rows, even if it is not applied yet. */
export const lastOperation = async (db: DbReader): Promise<number> => int(await db.get(REACHED_SQL), 'op') ?? 0;

export interface SyncedRow {
  readonly op: string;
  readonly table: string;
  readonly id: string;
  readonly data: Row;
}

const AFTER_SQL = `WITH sources AS (
    SELECT data ->> CASE row_type WHEN 'invoices' THEN 'ref_invoice_id' ELSE 'source_id' END FROM ps_oplog
    WHERE op_id > ? AND row_type IN ('invoices', 'document_links')
  )
  SELECT CAST(op_id AS TEXT) AS op, row_type, row_id, data FROM ps_oplog
  WHERE data IS NOT NULL AND (ps_oplog.op_id > ?
    OR (row_type = 'invoices' AND row_id IN sources)
    OR (row_type IN ('invoice_lines', 'invoice_taxes') AND data ->> 'invoice_id' IN sources))
  ORDER BY ps_oplog.op_id <= ?, ps_oplog.op_id`;

/**
 * Returns the rows downloaded after the sync operation `op`, to upload them to a service that has lost them. Older
 * documents on which these rows are based, e.g. the bill of a return or the order of a bill, are included and come
 * last.
 */
export async function rowsAfter(db: DbReader, op: number): Promise<SyncedRow[]> {
  return (await db.getAll(AFTER_SQL, [op, op, op])).map((row) => ({
    op: text(row, 'op'),
    table: text(row, 'row_type'),
    id: text(row, 'row_id'),
    data: JSON.parse(text(row, 'data')),
  }));
}
