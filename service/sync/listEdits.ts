import { readJson } from '@/data/store/jsonText';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { mergedList } from '@/domain/shared/mergedList';
import { operationOf, type RowData } from '../store/companyRows';
import type { Store } from '../store/store';
import type { AppliedChange, Sender, Upload } from './upload';
import type { Change } from './uploadBody';

export const listEditTables = [
  `CREATE TABLE list_edits (
    /** What each edit of a list made of it: a later one from another device may have been made on any of these. */
    company_id TEXT NOT NULL,
    name TEXT NOT NULL,
    row_id TEXT NOT NULL,
    /** The operation by which the other devices hear of it. */
    op_id INTEGER NOT NULL,
    device_id TEXT NOT NULL,
    /** The column as it stood before, and as the device sent it. */
    before TEXT,
    sent TEXT,
    PRIMARY KEY (company_id, name, row_id, op_id)
  ) STRICT, WITHOUT ROWID;`,
];

interface ListColumn {
  readonly column: string;
  readonly keyOf: (entry: unknown) => string;
  /** A setting is text in JSON, and its list is JSON within that. */
  readonly nested?: boolean;
}

const nameOf = (entry: unknown) => `${(entry as { name?: unknown } | null)?.name}`.toLowerCase();

/** The column of a row that holds a list of entries, if it has one. */
function listColumnOf({ table }: Change, row: RowData): ListColumn | null {
  if (table === 'parties') return { column: 'shipping_addresses', keyOf: JSON.stringify };
  if (table === 'custom_field_defs') return { column: 'options', keyOf: (entry) => `${entry}`.toLowerCase() };
  const isList = table === 'company_settings' && ['sale.charges', 'sale.payment_terms'].includes(`${row.key}`);
  return isList ? { column: 'value', keyOf: nameOf, nested: true } : null;
}

function read(stored: unknown, { nested }: ListColumn): unknown[] {
  const value = readJson(`${stored ?? ''}`);
  const list = nested && typeof value === 'string' ? readJson(value) : value;
  return Array.isArray(list) ? list : [];
}

const write = (list: unknown[], { nested }: ListColumn) =>
  nested ? JSON.stringify(JSON.stringify(list)) : JSON.stringify(list);

interface ListEdit {
  readonly device_id: string;
  readonly before: string | null;
  readonly sent: string | null;
}

const UNSEEN_SQL = `SELECT device_id, before, sent FROM list_edits
  WHERE company_id = ? AND name = ? AND row_id = ? AND op_id > ? ORDER BY op_id`;

/**
 * A list that two devices changed apart, with what each added, changed and removed; nothing where there is none. Taken as a
 * whole, the later list would drop the address that the other device has added.
 */
export function mergedListColumn(store: Store, sender: Sender, change: Change, stored: RowData): RowData {
  const list = listColumnOf(change, stored);
  if (!list || !(list.column in change.data)) return {};
  const about = [sender.companyId, change.table, change.id, sender.seenOp ?? 0];
  const unseen = store.all<ListEdit>(UNSEEN_SQL, ...about);
  if (unseen.every((edit) => edit.device_id === sender.deviceId)) return {};
  // What the device has sent since it last heard from here is what it went on from.
  const own = unseen.findLast((edit) => edit.device_id === sender.deviceId);
  const lists = [own ? own.sent : unseen[0]?.before, change.data[list.column], stored[list.column]];
  const [filled = [], typed = [], now = []] = lists.map((value) => read(value, list));
  return { [list.column]: write(mergedList(filled, typed, now, list.keyOf), list) };
}

/** Call it once the edit is written. */
export function noteListEdit(store: Store, { companyId, deviceId }: Sender, change: Change, before: RowData): void {
  const column = listColumnOf(change, before)?.column;
  if (!column || !(column in change.data)) return;
  const opId = operationOf(store, companyId, change.table, change.id);
  const values = [before[column] ?? null, change.data[column] ?? null].map((value) => value && `${value}`);
  store.run(
    'INSERT OR REPLACE INTO list_edits VALUES (?, ?, ?, ?, ?, ?, ?)',
    companyId,
    change.table,
    change.id,
    opId,
    deviceId,
    ...(values as [string, string]),
  );
}

/**
 * Two devices may each have stored a list for the first time, in a row of its own, and the later row would hold alone. Both
 * then say what the two devices made of the standard list. Gives the change to the other row.
 */
export function joinFirstLists(upload: Upload): AppliedChange[] {
  const added = upload
    .saved('company_settings')
    .filter((change) => !change.before && listColumnOf(change, change.after));
  // One of each list: whoever sends thousands would keep all others waiting.
  return [...new Map(added.map((change) => [`${change.after.key}`, change]))].flatMap(([key, change]) => {
    const list = listColumnOf(change, change.after);
    const others = upload.rowsWith('company_settings', 'key', key).filter(({ id }) => id !== change.id);
    const other = others.toSorted((a, b) => (`${a.data.hlc}` < `${b.data.hlc}` ? -1 : 1)).at(-1);
    if (!list || !other) return [];
    const lists = [SettingsRegistry.defaults()[key], change.after.value, other.data.value];
    const [filled = [], typed = [], now = []] = lists.map((value) => read(value, list));
    const data = { value: write(mergedList(filled, typed, now, list.keyOf), list) };
    upload.write([other, change].map(({ id }) => ({ table: 'company_settings', id, data })));
    const { id, data: before } = other;
    return [{ table: 'company_settings', id, before, after: upload.row('company_settings', id) }];
  });
}
