import { operationOf, type RowData } from '../store/companyRows';
import type { Store } from '../store/store';
import { type Sender, stampColumns } from './upload';
import type { Change } from './uploadBody';

export const columnEditTables = [
  `CREATE TABLE column_edits (
    /** The last edit of each column of a row. */
    company_id TEXT NOT NULL,
    name TEXT NOT NULL,
    row_id TEXT NOT NULL,
    column_name TEXT NOT NULL,
    device_id TEXT NOT NULL,
    /** The operation that sends the edit to other devices. */
    op_id INTEGER NOT NULL,
    hlc TEXT NOT NULL,
    PRIMARY KEY (company_id, name, row_id, column_name)
  ) STRICT, WITHOUT ROWID;`,
];

/** The `hlc` of a change. A change without one counts as made when it arrives. */
export const stampOf = ({ hlc }: RowData) => (typeof hlc === 'string' ? hlc : `${Date.now()}-ffff`);

const OVERTAKEN_SQL = `SELECT column_name FROM column_edits
  WHERE company_id = ? AND name = ? AND row_id = ? AND device_id <> ? AND op_id > ? AND hlc > ?`;

/**
 * Returns the columns of an edit that may be written. A column is left out if another device has edited it later, and
 * the sender had not received that later edit.
 */
export function stayingColumns(store: Store, { companyId, deviceId, seenOp }: Sender, change: Change): RowData {
  const params = [companyId, change.table, change.id, deviceId, seenOp ?? 0, stampOf(change.data)];
  const overtaken = store.all<{ column_name: string }>(OVERTAKEN_SQL, ...params).map((edit) => edit.column_name);
  return Object.fromEntries(Object.entries(change.data).filter(([column]) => !overtaken.includes(column)));
}

// Keeps the higher `hlc`, since a device with a slow clock may have made the later edit.
const NOTE_SQL = `INSERT INTO column_edits VALUES (?, ?, ?, ?, ?, ?, ?)
  ON CONFLICT DO UPDATE SET device_id = excluded.device_id, op_id = excluded.op_id, hlc = MAX(hlc, excluded.hlc)`;

/**
 * Records which columns an edit has changed. Call it after the edit is written, since it reads the row's new operation
 * id.
 */
export function noteEdit(store: Store, { companyId, deviceId }: Sender, change: Change): void {
  const opId = operationOf(store, companyId, change.table, change.id);
  for (const column of Object.keys(change.data).filter((name) => !stampColumns.has(name))) {
    store.run(NOTE_SQL, companyId, change.table, change.id, column, deviceId, opId, stampOf(change.data));
  }
}
