import type { DbTransaction } from './database';
import type { WriteContext } from './journalWriter';
import { type TableName, tableColumns } from './schema';
import { type ColumnRecord, updateSql } from './sql';

type Stamps = Pick<WriteContext, 'hlc' | 'now'>;

interface RowOwner {
  readonly orgId: string;
  readonly companyId: string;
}

/** Marks a changed row for upload. Take it anew for each row: no two rows share a clock value. */
export function updateStamp({ hlc, now }: Stamps) {
  return { hlc: hlc.next(), sync_status: 'pending', updated_at: now };
}

/** The owner and the stamps of a new row. Take them anew for each row too. */
export function insertStamp({ orgId, companyId }: RowOwner, stamps: Stamps) {
  return { org_id: orgId, company_id: companyId, ...updateStamp(stamps), created_at: stamps.now };
}

/** Changes one row and stamps it. */
export async function updateRow(
  tx: Pick<DbTransaction, 'execute'>,
  table: TableName,
  id: string,
  changes: ColumnRecord,
  stamps: Stamps,
): Promise<void> {
  const { sql, params } = updateSql(table, id, { ...changes, ...updateStamp(stamps) }, tableColumns[table]);
  await tx.execute(sql, params);
}

/** Rows are kept when they are deleted, or another device would bring them back. */
export function deleteRow(
  tx: Pick<DbTransaction, 'execute'>,
  table: TableName,
  id: string,
  stamps: Stamps,
): Promise<void> {
  return updateRow(tx, table, id, { deleted_at: stamps.now }, stamps);
}
