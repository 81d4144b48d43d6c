import type { TableName } from '@/data/schema/schema';
import { inItsYear } from '../numbering/usedNumbers';
import { type RowData, readRow, replaceRow } from '../store/companyRows';
import type { Store } from '../store/store';
import { arrivalTime } from './arrivalTime';
import { noteEdit, stayingColumns } from './columnEdits';
import { mergedListColumn, noteListEdit } from './listEdits';
import { changesBooks, isDraft, type Sender, type Written } from './upload';
import type { Change } from './uploadBody';

/** Every device derives the same id for these. Who writes one first fixes how its number is spelt. */
export const madeByAll: ReadonlySet<TableName> = new Set<TableName>(['item_batches', 'item_serials']);

const synced = (row: RowData) => ('sync_status' in row ? { ...row, sync_status: 'synced' } : row);

/**
 * No edit was made after it arrived. Believed, a wrong clock would win against all others until its day has come, and every
 * device that goes on from its rows would take the wrong time over.
 */
function truly(change: Change, arrivedMs: number): Change {
  const { hlc } = change.data;
  const now = `${arrivedMs}`.padStart(13, '0');
  if (typeof hlc !== 'string' || hlc.slice(0, 13) <= now) return change;
  return { ...change, data: { ...change.data, hlc: now + hlc.slice(13) } };
}

/**
 * Each row once, with all that the transaction makes of it: written and judged change by change, a thousand edits of one large
 * row would keep every other shop waiting. What was done to a row before it was removed went with it.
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

/** Writes a transaction as it asks for, unjudged. Gives its changes with what each did, but for those that do nothing. */
export function writeChanges(store: Store, sender: Sender, uploaded: readonly Change[]): Written[] {
  const { companyId } = sender;
  const arrivedMs = arrivalTime(store);
  const changes = rowByRow(uploaded).map((change) => truly(change, arrivedMs));
  const records = changes.filter(changesBooks);
  const bills = new Set<unknown>(records.flatMap(({ table, id }) => (table === 'invoices' ? [id] : [])));
  const leavesSeries = records.some(({ op, data }) => op === 'PATCH' && 'series_id' in data);

  /**
   * The app removes rows outright only to write a bill's lines or a draft anew, and to undo what was refused. Undoing may
   * name rows that were accepted just before, and those must stay on the books.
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
        ? counted(change, before, leavesSeries)
        : { ...stayingColumns(store, sender, change), ...mergedListColumn(store, sender, change, before) };
    const written = write(synced({ ...before, ...data, ...laterStamps(before, data) }));
    noteEdit(store, sender, { ...change, data });
    noteListEdit(store, sender, change, before);
    return written;
  });
}

/**
 * A counter that went back would give its numbers out again. Only a bill that is numbered anew, for another firm or year, hands
 * its number back.
 */
function counted({ data }: Change, stored: RowData, leavesSeries: boolean): RowData {
  const [next, standing] = [Number(data.next_number), Number(stored.next_number ?? 1)];
  return next >= standing || (leavesSeries && next === standing - 1) ? data : { ...data, next_number: standing };
}

/** Of two rows for one setting the devices read the later, so an edit with a slow clock must not set its row back. */
function laterStamps(stored: RowData, data: RowData): RowData {
  const later = ['hlc', 'updated_at'].filter((column) => `${stored[column] ?? ''}` > `${data[column] ?? ''}`);
  return Object.fromEntries(later.map((column) => [column, stored[column] ?? null]));
}
