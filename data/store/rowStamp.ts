import { type TableName, tableColumns } from '../schema/schema';
import type { Hlc } from './clock';
import type { DbTransaction, Row } from './database';
import { text } from './rowReaders';
import { assertColumns, type ColumnRecord, joinSql, raw, sql, updateSql } from './sql';

export interface Stamps {
  readonly hlc: Hlc;
  readonly now: string;
  /** The time of the clock values where an operation was given one, as `now` in text. */
  readonly at?: Date;
}

export interface RowOwner {
  readonly orgId: string;
  readonly companyId: string;
}

/** Whose a row is: what is written because of it belongs to the same. */
export function ownerOf(row: Row): RowOwner {
  return { orgId: text(row, 'org_id'), companyId: text(row, 'company_id') };
}

/** Marks a changed row for upload. Take it anew for each row: no two rows share a clock value. */
export function updateStamp({ hlc, now, at }: Stamps) {
  return { hlc: hlc.next(at), sync_status: 'pending', updated_at: now };
}

/** The owner and the stamps of a new row. Take them anew for each row too. */
export function insertStamp({ orgId, companyId }: RowOwner, stamps: Stamps) {
  return { org_id: orgId, company_id: companyId, ...updateStamp(stamps), created_at: stamps.now };
}

type Editor = Pick<DbTransaction, 'execute' | 'getOptional'>;

/**
 * Whoever edits a row has seen it as it stands, and the edit must sort after that, also on a phone whose clock is behind:
 * the server would take it for the older of the two. Call it before the stamp is taken.
 */
export async function followRows(tx: Editor, table: TableName, ids: readonly string[], { hlc }: Pick<Stamps, 'hlc'>) {
  const among = sql`SELECT value FROM json_each(${JSON.stringify(ids)})`;
  const query = sql`SELECT MAX(hlc) AS latest FROM ${raw(table)} WHERE id IN (${among})`;
  hlc.follow(text((await tx.getOptional(query.sql, query.params)) ?? {}, 'latest'));
}

/** Changes one row and stamps it. Without a change there is nothing to send, and the row keeps its stamp. */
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

/** Rows are kept when they are deleted, or another device would bring them back. */
export function deleteRow(tx: Editor, table: TableName, id: string, stamps: Stamps): Promise<void> {
  return updateRow(tx, table, id, { deleted_at: stamps.now }, stamps);
}

/**
 * Changes many rows alike, each with a clock value of its own, in one statement: in a browser each one is a message to the
 * database's worker.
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
