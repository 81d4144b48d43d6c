import type { SqlValue } from '@/data/store/database';
import { readJson } from '@/data/store/jsonText';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { mergedList } from '@/domain/shared/mergedList';
import { operationOf, type RowData } from '../store/companyRows';
import type { Store } from '../store/store';
import type { AppliedChange, Sender, Upload } from './upload';
import type { Change } from './uploadBody';

export const listEditTables = [
  `CREATE TABLE list_edits (
    /** Every edit of a list, since a later edit by another device may be based on any of them. */
    company_id TEXT NOT NULL,
    name TEXT NOT NULL,
    row_id TEXT NOT NULL,
    /** The operation that sends the edit to other devices. */
    op_id INTEGER NOT NULL,
    device_id TEXT NOT NULL,
    /** The column before the edit, and as the device sent it. */
    before TEXT,
    sent TEXT,
    PRIMARY KEY (company_id, name, row_id, op_id)
  ) STRICT, WITHOUT ROWID;`,
  // Several devices may each have stored the same setting in a row of their own. These rows hold the same list, so its
  // edits are recorded under the setting's key.
  `UPDATE list_edits SET row_id = COALESCE((SELECT data ->> 'key' FROM company_rows AS setting
    WHERE setting.company_id = list_edits.company_id AND setting.name = list_edits.name
      AND setting.row_id = list_edits.row_id), row_id)
  WHERE name = 'company_settings';`,
];

interface ListColumn {
  readonly column: string;
  /** The id under which edits of this list are recorded. */
  readonly listId: string;
  readonly keyOf: (entry: unknown) => string;
  /** True for settings: the column holds JSON text, and the list is JSON within that text. */
  readonly nested?: boolean;
}

const textOf = (name: 'name' | 'id') => (entry: unknown) =>
  `${(entry as Record<string, unknown> | null)?.[name]}`.toLowerCase();

/** The settings whose lists are merged, each with the function that identifies an entry of the list. */
const listSettings = new Map([
  ['sale.charges', textOf('name')],
  ['sale.payment_terms', textOf('name')],
  ['barcode.custom_sizes', textOf('id')],
]);

/** Returns the column of this row that holds a list to be merged, or null if there is none. */
function listColumnOf({ table, id: listId }: Pick<Change, 'table' | 'id'>, row: RowData): ListColumn | null {
  if (table === 'parties') return { column: 'shipping_addresses', listId, keyOf: JSON.stringify };
  if (table === 'custom_field_defs') return { column: 'options', listId, keyOf: (entry) => `${entry}`.toLowerCase() };
  const keyOf = table === 'company_settings' && listSettings.get(`${row.key}`);
  return keyOf ? { column: 'value', listId: `${row.key}`, keyOf, nested: true } : null;
}

function read(stored: unknown, { nested }: ListColumn): unknown[] {
  const value = readJson(`${stored ?? ''}`);
  const list = nested && typeof value === 'string' ? readJson(value) : value;
  return Array.isArray(list) ? list : [];
}

/**
 * Merges two edits of the same original list: the one that the device sent, and the stored one. Gives the new value
 * of the column.
 */
function merged(list: ListColumn, original: unknown, sent: unknown, stored: unknown): string {
  const text = JSON.stringify(mergedList(read(original, list), read(sent, list), read(stored, list), list.keyOf));
  return list.nested ? JSON.stringify(text) : text;
}

const UNSEEN = 'FROM list_edits WHERE company_id = ? AND name = ? AND row_id = ? AND op_id > ?';

/**
 * Merges a list that two devices changed without knowing of each other, so that no new entry is lost. Returns an empty
 * object if there is nothing to merge.
 */
export function mergedListColumn(store: Store, sender: Sender, change: Change, stored: RowData): RowData {
  const list = listColumnOf(change, stored);
  if (!list || !(list.column in change.data)) return {};
  const params = [sender.companyId, change.table, list.listId, sender.seenOp ?? 0];
  const firstUnseen = store.get<{ before: string | null }>(`SELECT before ${UNSEEN} ORDER BY op_id LIMIT 1`, ...params);
  if (!firstUnseen) return {};
  // If the device has edited the list since it last received changes, the new edit is based on the device's own
  // previous edit.
  const ownSql = `SELECT sent ${UNSEEN} AND device_id = ? ORDER BY op_id DESC LIMIT 1`;
  const ownEdit = store.get<{ sent: string | null }>(ownSql, ...params, sender.deviceId);
  if (ownEdit && ownEdit.sent === stored[list.column]) return {};
  const original = ownEdit ? ownEdit.sent : firstUnseen.before;
  return { [list.column]: merged(list, original, change.data[list.column], stored[list.column]) };
}

const INSERT_SQL = 'INSERT INTO list_edits VALUES (?, ?, ?, ?, ?, ?, ?)';
const textOrNull = (value: SqlValue | undefined) => (value === undefined || value === null ? null : `${value}`);

/** Records an edit of a list for later merges. Call it after the edit is written. */
export function noteListEdit(store: Store, sender: Sender, change: Change, before: RowData): void {
  const list = listColumnOf(change, before);
  if (!list || !(list.column in change.data)) return;
  const opId = operationOf(store, sender.companyId, change.table, change.id);
  const [previous = null, sent = null] = [before, change.data].map((row) => textOrNull(row[list.column]));
  store.run(INSERT_SQL, sender.companyId, change.table, list.listId, opId, sender.deviceId, previous, sent);
}

/**
 * If several devices have each created a row for the same list setting, keeps the list equal in all these rows. Returns
 * the changes to the rows other than the uploaded one.
 */
export function keepListsOne(upload: Upload): AppliedChange[] {
  const changed = upload.saved('company_settings').filter(({ data }) => 'value' in data);
  // Merges each list only once, since an upload may have thousands of changes of one list, and would block the service.
  return [...new Map(changed.map((change) => [`${change.after.key}`, change]))].flatMap(([key, change]) => {
    const list = listColumnOf(change, change.after);
    const otherRows = list ? upload.rowsWith('company_settings', 'key', key).filter(({ id }) => id !== change.id) : [];
    const latest = otherRows.toSorted((a, b) => (`${a.data.hlc}` < `${b.data.hlc}` ? -1 : 1)).at(-1);
    if (!list || !latest) return [];
    const isFirst = changed.some(({ id, before }) => id === change.id && !before);
    const [sent, stored] = [change.after.value, latest.data.value];
    const value = isFirst ? merged(list, SettingsRegistry.defaults()[key], sent, stored) : (sent ?? null);
    const rows = isFirst ? [...otherRows, change] : otherRows.filter(({ data }) => data.value !== value);
    upload.write(rows.map(({ id }) => ({ table: 'company_settings', id, data: { value } })));
    if (isFirst) {
      const { store, sender } = upload;
      const opId = operationOf(store, sender.companyId, 'company_settings', change.id);
      const texts = [textOrNull(stored), textOrNull(sent)] as const;
      store.run(INSERT_SQL, sender.companyId, 'company_settings', key, opId, sender.deviceId, ...texts);
    }
    return otherRows.flatMap(({ id, data: before }) =>
      before.value === value
        ? []
        : { table: 'company_settings', id, before, after: upload.row('company_settings', id) },
    );
  });
}
