import { type TableName, tableColumns } from '../schema/schema';
import type { Hlc } from './clock';
import type { DbTransaction, Row } from './database';
import { text } from './rowReaders';
import { assertColumns, type ColumnRecord, joinSql, raw, sql, updateSql } from './sql';

export interface Stamps {
  readonly hlc: Hlc;
  readonly now: string;
  /** `now` as a `Date`, from which `hlc` makes the stamps of rows. If absent, `hlc` uses the current time. */
  readonly at?: Date;
}

export interface RowOwner {
  readonly orgId: string;
  readonly companyId: string;
}

/** Reads which organisation and company own a row, so that related rows can be inserted for the same owner. */
export function ownerOf(row: Row): RowOwner {
  return { orgId: text(row, 'org_id'), companyId: text(row, 'company_id') };
}

/** The columns to set on every changed row. Call this for each row, since every row needs a clock value of its own. */
export function updateStamp({ hlc, now, at }: Stamps) {
  return { hlc: hlc.next(at), sync_status: 'pending', updated_at: now };
}

/** The owner and the stamps of a new row. Like `updateStamp`, it must be called for each row. */
export function insertStamp({ orgId, companyId }: RowOwner, stamps: Stamps) {
  return { org_id: orgId, company_id: companyId, ...updateStamp(stamps), created_at: stamps.now };
}

type Editor = Pick<DbTransaction, 'execute' | 'getOptional'>;

/**
 * Moves the clock past the latest stamp of the rows to be edited. Otherwise, if the device's clock is behind, the edit
 * would seem older than the stored row.
 */
export async function followRows(tx: Editor, table: TableName, ids: readonly string[], { hlc }: Pick<Stamps, 'hlc'>) {
  const among = sql`SELECT value FROM json_each(${JSON.stringify(ids)})`;
  const query = sql`SELECT MAX(hlc) AS latest FROM ${raw(table)} WHERE id IN (${among})`;
  hlc.follow(text((await tx.getOptional(query.sql, query.params)) ?? {}, 'latest'));
}

/** Changes one row and stamps it. If `changes` is empty, nothing is written or uploaded. */
export async function updateRow(
  tx: Editor,
  table: TableName,
  id: string,
  changes: ColumnRecord,
  stamps: Stamps,
): Promise<void> {
  if (Object.keys(changes).length === 0) return;
  await followRows(tx, table, [id], stamps);
  const query = updateSql(table, id, { ...changes, ...updateStamp(stamps) }, tableColumns[table]);
  await tx.execute(query.sql, query.params);
}

/**
 * Marks a row as deleted. The row itself is kept: the service ignores the removal of most rows, and the next download
 * would restore the row.
 */
export function deleteRow(tx: Editor, table: TableName, id: string, stamps: Stamps): Promise<void> {
  return updateRow(tx, table, id, { deleted_at: stamps.now }, stamps);
}

/**
 * Makes the same changes to many rows in one statement, each with a clock value of its own. In a browser, every
 * statement is a message to the database's worker.
 */
export async function updateRows(
  tx: Editor,
  table: TableName,
  ids: readonly string[],
  changes: ColumnRecord,
  { hlc, now, at }: Stamps,
): Promise<void> {
  if (ids.length === 0) return;
  assertColumns(table, Object.keys(changes), tableColumns[table]);
  const columns = Object.entries({ ...changes, sync_status: 'pending', updated_at: now });
  const values = joinSql(
    columns.map(([column, value]) => sql`${raw(column)} = ${value}`),
    ', ',
  );
  await followRows(tx, table, ids, { hlc });
  const clocks = JSON.stringify(ids.map((id) => [id, hlc.next(at)]));
  const query = sql`UPDATE ${raw(table)} SET ${values}, hlc = row.value ->> 1
    FROM json_each(${clocks}) row WHERE ${raw(table)}.id = row.value ->> 0`;
  await tx.execute(query.sql, query.params);
}
