import { v7 } from 'uuid';
import type { CompanyDatabase, DbReader, QueuedTransaction } from '../store/database';
import { int, str } from '../store/rowReaders';
import { sql } from '../store/sql';

export interface Author {
  readonly userId: string;
  readonly name: string;
}

const CURRENT_SQL = 'SELECT user_id, user_name FROM change_authors ORDER BY after_change DESC LIMIT 1';

/** Id of the user who currently works in this company's database on this device. */
export async function currentAuthor(db: DbReader): Promise<string | null> {
  return str((await db.getOptional(CURRENT_SQL)) ?? {}, 'user_id');
}

/**
 * Records who is signed in. Call it before anything is saved: all later changes count as this user's, until another
 * user opens the company.
 */
export async function noteAuthor(db: CompanyDatabase, { userId, name }: Author): Promise<void> {
  if ((await currentAuthor(db)) === userId) return;
  await db.writeTransaction(async (tx) => {
    const last = await tx.getOptional("SELECT seq FROM sqlite_sequence WHERE name = 'ps_crud'");
    const after = (last && int(last, 'seq')) ?? 0;
    await tx.execute('DELETE FROM set_aside WHERE is_back = 1 AND NOT EXISTS (SELECT 1 FROM ps_crud)');
    // Deletes rows that apply to no queued change: the row of a previous user who saved nothing, or all rows if the
    // upload queue is empty.
    await tx.execute('DELETE FROM change_authors WHERE after_change >= ? OR NOT EXISTS (SELECT 1 FROM ps_crud)', [
      after,
    ]);
    await tx.execute('INSERT INTO change_authors (id, user_id, user_name, after_change) VALUES (?, ?, ?, ?)', [
      v7(),
      userId,
      name,
      after,
    ]);
  });
}

/** Who saved a queued transaction, and whether it was set aside. */
export interface Origin {
  /** Null if the user is unknown, as for some changes saved by earlier versions of the app. */
  readonly userId: string | null;
  readonly name: string;
  /** The result of `syncedThrough` when the transaction was set aside. Null if it was not set aside. */
  readonly syncedThrough: string | null;
  readonly wasSetAside: boolean;
}

export async function originOf(
  db: DbReader,
  { transactionId = 0, crud }: Pick<QueuedTransaction, 'transactionId' | 'crud'>,
): Promise<Origin> {
  const first = crud[0]?.clientId ?? 0;
  const query = sql`SELECT user_id, user_name, synced_through, 1 AS aside FROM set_aside WHERE id = ${`${transactionId}`}
    UNION ALL SELECT user_id, user_name, NULL, 0 FROM (
      SELECT * FROM change_authors WHERE after_change < ${first} ORDER BY after_change DESC LIMIT 1)`;
  const [origin = {}] = await db.getAll(query.sql, query.params);
  // Earlier versions of the app stored the author only in the column `created_by` of new bills, payments and some other
  // records.
  const createdBy = crud.find(({ op, opData }) => op === 'PUT' && typeof opData?.created_by === 'string')?.opData
    ?.created_by;
  return {
    userId: str(origin, 'user_id') || (typeof createdBy === 'string' && createdBy) || null,
    name: str(origin, 'user_name') ?? '',
    syncedThrough: str(origin, 'synced_through'),
    wasSetAside: int(origin, 'aside') === 1,
  };
}
