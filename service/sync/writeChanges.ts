import type { TableName } from '@/data/schema/schema';
import { inItsYear } from '../numbering/usedNumbers';
import { type RowData, readRow, replaceRow } from '../store/companyRows';
import type { Store } from '../store/store';
import { arrivalTime } from './arrivalTime';
import { noteEdit, stayingColumns } from './columnEdits';
import { mergedListColumn, noteListEdit } from './listEdits';
import { changesBooks, isDraft, type Sender, type Written } from './upload';
import type { Change } from './uploadBody';

/**
 * Tables whose rows get the same id on every device, e.g. the serial number of an item. The first device to upload a
 * row decides how its number is spelt.
 */
export const madeByAll: ReadonlySet<TableName> = new Set<TableName>(['item_batches', 'item_serials']);

const synced = (row: RowData) => ('sync_status' in row ? { ...row, sync_status: 'synced' } : row);

/**
 * Limits the `hlc` of a change to the time of its arrival. Edits by a device whose clock is a day ahead would otherwise
 * win for a day.
 */
function limitedToArrival(change: Change, arrivedMs: number): Change {
  const { hlc } = change.data;
  const now = `${arrivedMs}`.padStart(13, '0');
  if (typeof hlc !== 'string' || hlc.slice(0, 13) <= now) return change;
  return { ...change, data: { ...change.data, hlc: now + hlc.slice(13) } };
}

/**
 * Combines the changes of each row, since writing and checking a thousand edits of one large row would block the
 * service for everybody. Changes before a deletion are dropped.
 */
function rowByRow(changes: readonly Change[]): Change[] {
  const rows = new Map<string, readonly Change[]>();
  for (const change of changes) {
    const key = `${change.table} ${change.id}`;
    const known = rows.get(key) ?? [];
    const last = known.at(-1);
    if (change.op === 'DELETE') rows.set(key, [change]);
    else if (!last || last.op === 'DELETE') rows.set(key, [...known, change]);
    else {
      const op = last.op === 'PUT' ? last.op : change.op;
      rows.set(key, [...known.slice(0, -1), { ...change, op, data: { ...last.data, ...change.data } }]);
    }
  }
  return [...rows.values()].flat();
}

/**
 * Writes the changes of a transaction without checking them by the rules. Returns each change that was not ignored,
 * with its effect.
 */
export function writeChanges(store: Store, sender: Sender, uploaded: readonly Change[]): Written[] {
  const { companyId } = sender;
  const arrivedMs = arrivalTime(store);
  const changes = rowByRow(uploaded).map((change) => limitedToArrival(change, arrivedMs));
  const records = changes.filter(changesBooks);
  const bills = new Set<unknown>(records.flatMap(({ table, id }) => (table === 'invoices' ? [id] : [])));
  const leavesSeries = records.some(({ op, data }) => op === 'PATCH' && 'series_id' in data);

  /**
   * Whether an upload may delete a row: only a draft, or the lines and taxes of a bill that this transaction saves.
   * Other deletions come from devices that undo a refused upload, and could hit rows that were accepted.
   */
  const mayRemove = (table: TableName, stored: RowData) =>
    table === 'invoices'
      ? isDraft(stored)
      : (table === 'invoice_lines' || table === 'invoice_taxes') && bills.has(stored.invoice_id);

  return changes.flatMap((change): Written | [] => {
    const { table, op, id } = change;
    const before = readRow(store, companyId, table, id);
    const write = (after: RowData | null) => {
      replaceRow(store, companyId, table, id, after);
      return { ...change, before, after };
    };
    if (op === 'DELETE') return before && mayRemove(table, before) ? write(null) : [];
    if (!before) return op === 'PUT' ? write(synced(change.data)) : { ...change, before, after: null };
    if (op === 'PUT' && madeByAll.has(table)) return [];
    if (changesBooks(change)) {
      const row = op === 'PUT' ? change.data : { ...before, ...change.data };
      return write(synced(inItsYear(store, companyId, change, row)));
    }

    const data =
      'next_number' in change.data
        ? counterEdit(change, before, leavesSeries)
        : { ...stayingColumns(store, sender, change), ...mergedListColumn(store, sender, change, before) };
    const written = write(synced({ ...before, ...data, ...laterStamps(before, data) }));
    noteEdit(store, sender, { ...change, data });
    noteListEdit(store, sender, change, before);
    return written;
  });
}

/**
 * Never lets a number counter go back, since it would give out numbers again. The only exception is a bill or payment
 * that moves to another series, and frees its old number.
 */
function counterEdit({ data }: Change, stored: RowData, leavesSeries: boolean): RowData {
  const [next, storedNumber] = [Number(data.next_number), Number(stored.next_number ?? 1)];
  return next >= storedNumber || (leavesSeries && next === storedNumber - 1)
    ? data
    : { ...data, next_number: storedNumber };
}

/**
 * Keeps the later `hlc` and `updated_at`, so that an edit by a device with a slow clock does not make a row look older.
 */
function laterStamps(stored: RowData, data: RowData): RowData {
  const later = ['hlc', 'updated_at'].filter((column) => `${stored[column] ?? ''}` > `${data[column] ?? ''}`);
  return Object.fromEntries(later.map((column) => [column, stored[column] ?? null]));
}
