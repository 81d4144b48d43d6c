import type { TableName } from '@/data/schema/schema';
import type { RowData } from '../store/companyRows';
import type { Store } from '../store/store';
import type { Sender } from './upload';
import type { Change } from './uploadBody';

export const refusedRowTables = [
  `CREATE TABLE refused_rows (
    /** New rows that were refused. Their device may have used them in later changes before it knew. */
    company_id TEXT NOT NULL,
    /** Rows count as refused only for their sender. Otherwise anybody could make the ids of others look refused. */
    device_id TEXT NOT NULL,
    user_id TEXT NOT NULL,
    row_id TEXT NOT NULL,
    name TEXT NOT NULL,
    label TEXT NOT NULL,
    PRIMARY KEY (company_id, device_id, user_id, row_id)
  ) STRICT, WITHOUT ROWID;`,
];

/** The name by which a user knows a row. Empty if it has none. */
export const labelOf = ({ name, label, title, number, key, prefix }: RowData) =>
  `${name ?? label ?? title ?? number ?? key ?? prefix ?? ''}`;

export function noteRefused(store: Store, { companyId, deviceId, userId }: Sender, { table, id, data }: Change): void {
  const sql = 'INSERT OR REPLACE INTO refused_rows VALUES (?, ?, ?, ?, ?, ?)';
  store.run(sql, companyId, deviceId, userId, id, table, labelOf(data));
}

const REFUSED_SQL = `SELECT row_id AS id, name AS "table", label FROM refused_rows
  WHERE company_id = ? AND device_id = ? AND user_id = ? AND row_id IN (SELECT value FROM json_each(?))`;

/** Rows with one of these ids that were refused before. Some may have been accepted since. */
export function refusedAmong(store: Store, { companyId, deviceId, userId }: Sender, ids: readonly unknown[]) {
  const params = [companyId, deviceId, userId, JSON.stringify(ids)];
  return store.all<{ id: string; table: TableName; label: string }>(REFUSED_SQL, ...params);
}
