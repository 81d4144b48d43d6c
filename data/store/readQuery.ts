import type { DbReader, Row } from './database';
import type { SqlQuery } from './sql';

/** Asks once. What is to stay up to date is watched instead. */
export async function readQuery<Data>(db: DbReader, query: SqlQuery, mapper: (rows: Row[]) => Data): Promise<Data> {
  return mapper(await db.getAll(query.sql, query.params));
}
