import type { TableName } from '@/data/schema/schema';
import { lastNumberOf } from '../../numbering/usedNumbers';
import { type RowData, readRow, replaceRow } from '../../store/companyRows';
import type { Store } from '../../store/store';
import { Refusal } from '../refusals';
import { noteRefused, refusedAmong } from '../refusedNames';
import { isDraft, type Sender, Upload } from '../upload';
import { type Change, misfitOf } from '../uploadBody';
import { madeByAll } from '../writeChanges';
import { hasRight } from './rights';
import { isTie } from './ties';

/**
 * Columns that can refer to another row. An account code can do so, since an account that the company has created has
 * its id as its code.
 */
const reference = /_id$|account_code$/;

/** The first refused record that one of the rows refers to. */
function refusedBelow(store: Store, sender: Sender, rows: readonly RowData[]) {
  const named = rows.flatMap((row) =>
    Object.keys(row).flatMap((column) => (reference.test(column) && row[column]) || []),
  );
  const refused = refusedAmong(store, sender, [...new Set(named)]);
  return refused.find(({ table, id }) => !readRow(store, sender.companyId, table, id));
}

/**
 * Refuses changes that refer to a refused record. Otherwise a bill could move the stock of an item that does not exist.
 */
export function checkStandsOnRefused({ store, sender, written, records }: Upload): void {
  // Drafts may refer to refused records: the user can turn a refused bill into a draft, and correct it in the editor.
  if (records.length > 0 && records.every(({ after }) => isDraft(after))) return;
  // Links are not checked here, since this check refuses the whole upload. If a new payment comes with a link to a
  // refused bill, `checkTies` refuses only the link and accepts the payment.
  const rows = written.flatMap((change) => (change.after && !isTie(change) ? [change.data] : []));
  const refused = refusedBelow(store, sender, rows);
  if (refused) throw new Refusal('needs_refused', `It needs ${refused.label || 'a record'}, which was sent back.`);
}

/**
 * Remembers the new rows of a refused transaction. Number series, batches and serial numbers are stored all the same,
 * because the device continues to use them and never uploads them again.
 */
export function keepOfRefused(store: Store, sender: Sender, changes: readonly Change[]): void {
  const { companyId } = sender;
  const added = changes.filter(({ op, table, id }) => op === 'PUT' && !readRow(store, companyId, table, id));
  for (const change of added) noteRefused(store, sender, change);
  const numbers = new Set(changes.map(({ data }) => data.number));
  const emptyUpload = new Upload(store, sender, []);
  for (const change of added.filter(({ table }) => isKeptByDevice(table))) {
    const { table, id, data } = change;
    const mayStay = !misfitOf(change) && hasRight(emptyUpload, { ...change, before: null, after: data });
    if (!mayStay || refusedBelow(store, sender, [data])) continue;
    const counter = table === 'number_series' && { next_number: firstFree(data, numbers) };
    replaceRow(store, companyId, table, id, { ...data, ...counter, sync_status: 'synced' });
  }
}

/**
 * Returns the next number for a series that was created in a refused upload. If the refused bill or payment had the
 * last number of the series, this number is free again. Otherwise the uploaded counter may be wrong, and the series
 * starts at 1. This is safe, since numbers of stored bills and payments are skipped.
 */
const firstFree = (series: RowData, refused: ReadonlySet<unknown>): number =>
  refused.has(lastNumberOf(series)) ? Number(series.next_number) - 1 : 1;

const isKeptByDevice = (table: TableName) => table === 'number_series' || madeByAll.has(table);
