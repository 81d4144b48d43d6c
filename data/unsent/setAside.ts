import { type TableName, tableColumns } from '../schema/schema';
import type { CompanyDatabase, DbReader, DbTransaction, QueuedTransaction, Row } from '../store/database';
import { jsonList } from '../store/jsonText';
import { int, text } from '../store/rowReaders';
import { type ColumnRecord, insertSql, sql, updateSql } from '../store/sql';
import type { Origin } from './authors';

/** A change as stored in the sync client's upload queue. */
interface StoredChange {
  readonly op: 'PUT' | 'PATCH' | 'DELETE';
  readonly type: TableName;
  readonly id: string;
  readonly data?: ColumnRecord;
}

const storedChanges = (row: Row): StoredChange[] =>
  jsonList(text(row, 'changes')).map((change) => JSON.parse((change as { data: string }).data));

/**
 * Moves a transaction from the upload queue to `set_aside`, so that later transactions can be uploaded. `requeue`
 * restores it.
 */
export async function setAside(
  db: CompanyDatabase,
  transaction: QueuedTransaction,
  { userId, name, syncedThrough }: Omit<Origin, 'wasSetAside'>,
): Promise<void> {
  const { transactionId = 0, crud } = transaction;
  const id = `${transactionId}`;
  const [first, last] = [crud[0]?.clientId ?? 0, crud.at(-1)?.clientId ?? 0];
  // Stored unchanged, since the service recognizes a repeated upload by its changes.
  const query = sql`INSERT INTO set_aside (id, user_id, user_name, synced_through, is_back, changes)
    SELECT ${id}, ${userId}, ${name}, ${syncedThrough}, 0, json_group_array(json_object('id', id, 'data', data))
    FROM (SELECT id, data FROM ps_crud WHERE id BETWEEN ${first} AND ${last} ORDER BY id)`;
  await db.writeTransaction(async (tx) => {
    // Stores nothing if another browser tab has already set the transaction aside and removed it from the queue.
    // Storing it again would replace its changes with an empty list.
    if (!(await tx.getOptional('SELECT 1 FROM ps_crud WHERE id = ?', [first]))) return;
    await tx.execute('DELETE FROM set_aside WHERE id = ?', [id]);
    await tx.execute(query.sql, query.params);
  });
  // If the app is closed before this line, the transaction stays in the queue, and is set aside again later.
  await transaction.complete();
}

/** Deletes the row of a transaction from `set_aside`. Call it once the transaction has been uploaded. */
export async function forgetSetAside(db: CompanyDatabase, { transactionId = 0 }: QueuedTransaction): Promise<void> {
  await db.execute('DELETE FROM set_aside WHERE id = ?', [`${transactionId}`]);
}

/**
 * Queues a user's transactions from `set_aside` for upload again, ahead of everything saved since, and restores their
 * rows.
 */
export async function requeue(db: CompanyDatabase, userId: string): Promise<void> {
  const setAsideQuery =
    'SELECT id, changes FROM set_aside WHERE user_id = ? AND is_back = 0 ORDER BY CAST(id AS INTEGER)';
  if (!(await db.getOptional(setAsideQuery, [userId]))) return;
  await db.writeTransaction(async (tx) => {
    const sequence = await tx.getOptional("SELECT seq FROM sqlite_sequence WHERE name = 'ps_crud'");
    const lastChange = (sequence && int(sequence, 'seq')) ?? 0;
    const transactions: Row[] = [];
    for (const row of await tx.getAll(setAsideQuery, [userId])) {
      const isQueued = await tx.getOptional('SELECT 1 FROM ps_crud WHERE tx_id = ?', [Number(row.id)]);
      if (isQueued) continue;
      transactions.push(row);
      for (const change of storedChanges(row)) await restoreRow(tx, change);
    }
    // Writing the rows has queued them as new changes. These are replaced by the original changes: with new change
    // numbers, the service would treat them as a different upload.
    await tx.execute('DELETE FROM ps_crud WHERE id > ?', [lastChange]);
    for (const { id, changes } of transactions) {
      const query = sql`INSERT INTO ps_crud (id, tx_id, data)
        SELECT value ->> 'id', ${Number(id)}, value ->> 'data' FROM json_each(${`${changes}`})`;
      await tx.execute(query.sql, query.params);
    }
    await tx.execute('UPDATE set_aside SET is_back = 1 WHERE user_id = ?', [userId]);
  });
}

async function restoreRow(tx: DbTransaction, { op, type: table, id, data = {} }: StoredChange): Promise<void> {
  if (op === 'DELETE') {
    await tx.execute(`DELETE FROM ${table} WHERE id = ?`, [id]);
    return;
  }
  const columnNames = tableColumns[table];
  const stored = await tx.getOptional(`SELECT * FROM ${table} WHERE id = ?`, [id]);
  // Keeps the higher `next_number`: other users may have issued more numbers while this row was set aside. With the
  // lower one, the service would issue these numbers again.
  const next = Math.max(int(stored ?? {}, 'next_number') ?? 0, Number(data.next_number));
  const columns = 'next_number' in data ? { ...data, next_number: next } : data;
  // An added row may already be in the table, downloaded from another device: some ids, e.g. those of batches, are
  // computed from the contents and are the same on all devices.
  const isNew = op === 'PUT' && !stored;
  const query = isNew ? insertSql(table, { id, ...columns }, columnNames) : updateSql(table, id, columns, columnNames);
  await tx.execute(query.sql, query.params);
}

/** The rows of one table in all transactions that are set aside, as they were saved. */
export async function rowsSetAside(db: DbReader, table: TableName): Promise<Row[]> {
  const rows = await db.getAll('SELECT changes FROM set_aside WHERE is_back = 0');
  return rows
    .flatMap(storedChanges)
    .filter(({ type, op }) => type === table && op !== 'DELETE')
    .map(({ id, data }) => ({ id, ...data }));
}
