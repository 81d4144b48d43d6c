import type { DbReader, Row } from './database';
import { int, str, text } from './rowReaders';

const SYNCED_SQL = `SELECT COALESCE(
    (SELECT through FROM sync_progress LIMIT 1),
    (SELECT CAST(MIN(last_applied_op) AS TEXT) FROM ps_buckets WHERE name <> '$local')
  ) AS op`;

/**
 * How far the server had come with what shows in this device's rows; null before the first download. A server that says so
 * itself does not know the operations of the sync client, which are the local service's own. The sync client takes nothing in
 * while a change waits for upload, so this is also what every waiting change was made on.
 */
export async function syncedThrough(db: DbReader): Promise<string | null> {
  return str(await db.get(SYNCED_SQL), 'op');
}

// Notices travel in a bucket of their own, ahead of the books.
const REACHED_SQL = `SELECT COALESCE(MAX(last_op), 0) AS op FROM ps_buckets WHERE name GLOB 'company[[]*'`;

/** The server's last operation in the books that this device has, whether it shows yet or not. */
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
 * The rows that came after an operation, as the server sent them. Behind them what was billed or taken back since, as it was
 * then: the server may have another version.
 */
export async function rowsAfter(db: DbReader, op: number): Promise<SyncedRow[]> {
  return (await db.getAll(AFTER_SQL, [op, op, op])).map((row) => ({
    op: text(row, 'op'),
    table: text(row, 'row_type'),
    id: text(row, 'row_id'),
    data: JSON.parse(text(row, 'data')),
  }));
}
