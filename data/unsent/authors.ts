import { v7 } from 'uuid';
import type { CompanyDatabase, DbReader, QueuedTransaction } from '../store/database';
import { int, str } from '../store/rowReaders';
import { sql } from '../store/sql';

export interface Author {
  readonly userId: string;
  readonly name: string;
}

const CURRENT_SQL = 'SELECT user_id, user_name FROM change_authors ORDER BY after_change DESC LIMIT 1';

/** Who works on this device now, as far as its books know. */
export async function currentAuthor(db: DbReader): Promise<string | null> {
  return str((await db.getOptional(CURRENT_SQL)) ?? {}, 'user_id');
}

/** Call it before anything is saved: all later changes are this person's, until somebody else opens the books. */
export async function noteAuthor(db: CompanyDatabase, { userId, name }: Author): Promise<void> {
  if ((await currentAuthor(db)) === userId) return;
  await db.writeTransaction(async (tx) => {
    const last = await tx.getOptional("SELECT seq FROM sqlite_sequence WHERE name = 'ps_crud'");
    const after = (last && int(last, 'seq')) ?? 0;
    await tx.execute('DELETE FROM set_aside WHERE is_back = 1 AND NOT EXISTS (SELECT 1 FROM ps_crud)');
    // Who opened the books last and saved nothing has no changes of their own.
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

/** What is known of a transaction beside its changes. */
export interface Origin {
  /** Null for what was saved before this was noted, and says nothing of it. */
  readonly userId: string | null;
  readonly name: string;
  /** What the device had been told by then, of a transaction that was set aside meanwhile. */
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
  const [known = {}] = await db.getAll(query.sql, query.params);
  // Earlier versions of the app noted only who made a bill or payment, on the record itself.
  const maker = crud.find(({ op, opData }) => op === 'PUT' && typeof opData?.created_by === 'string')?.opData
    ?.created_by;
  return {
    userId: str(known, 'user_id') || (typeof maker === 'string' && maker) || null,
    name: str(known, 'user_name') ?? '',
    syncedThrough: str(known, 'synced_through'),
    wasSetAside: int(known, 'aside') === 1,
  };
}
