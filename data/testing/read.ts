import type { DbReader, Row } from '../store/database';
import type { SqlQuery } from '../store/sql';

/** What a repository's query and its mapper make of the books. */
export async function read<T>(db: DbReader, { sql, params }: SqlQuery, map: (rows: Row[]) => T): Promise<T> {
  return map(await db.getAll(sql, params));
}
