import type { DbReader, Row } from './database';
import type { SqlQuery } from './sql';

/** Runs a query once. Use `watchQuery` for data that must stay up to date. */
export async function readQuery<Data>(db: DbReader, query: SqlQuery, mapper: (rows: Row[]) => Data): Promise<Data> {
  return mapper(await db.getAll(query.sql, query.params));
}
