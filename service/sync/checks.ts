import type { TableName } from '@/data/schema/schema';
import { readJson } from '@/data/store/jsonText';
import { BillNumbers } from '@/domain/numbering/billNumber';
import { isNumberUsed, nextUnused, numberOwner } from '../numbering/usedNumbers';
import { type CompanyRow, type RowData, readRow, readRows } from '../store/companyRows';
import type { Store } from '../store/store';
import { Refusal, type SeriesReset } from './refusals';
import type { Change } from './uploadBody';
import type { SyncedDevice } from './uploads';

/** The tables whose rows post to the books, with the column of their date. */
const recordDate = {
  invoices: 'doc_date',
  payments: 'pay_date',
  cash_transfers: 'transfer_date',
  stock_transfers: 'transfer_date',
} as const;
type RecordTable = keyof typeof recordDate;

const isRecord = (table: TableName): table is RecordTable => table in recordDate;

export const isDraft = (row: RowData) => row.status === 'draft';
export const isEnded = (row: RowData) => row.status === 'cancelled' || Boolean(row.deleted_at);

interface Judged {
  readonly device: SyncedDevice;
  readonly change: Change;
  /** What is on file, and what would be after the change. */
  readonly stored: RowData | null;
  readonly row: RowData;
  readonly changes: readonly Change[];
}

/** What may be noted on a record without changing it: that it was printed. */
const notes = new Set(['printed_at', 'print_count', 'hlc', 'sync_status', 'updated_at']);

/** Whether a change carries postings with it, which must not meet a record that another device has changed meanwhile. */
export const changesBooks = ({ table, op, data }: Change) =>
  isRecord(table) && (op === 'PUT' || Object.keys(data).some((column) => !notes.has(column)));

/** Refuses what the device could not know when it saved: a lock, a number used elsewhere, another's change to the record. */
export function checkRecord(store: Store, { device, change, stored, row, changes }: Judged): void {
  const { table } = change;
  if (!isRecord(table) || !changesBooks(change)) return;
  if (change.op === 'PUT') {
    if (stored && !isDraft(stored)) throw new Refusal('validation_failed', 'This record is on file already.');
  } else {
    if (!stored) throw new Refusal('validation_failed', 'The record that this changes was not accepted.');
    if (isEnded(stored)) throw new Refusal('validation_failed', 'It was cancelled or deleted on another device.');
    // Both edits would take the same entries off the books, and leave them off by one of the two.
    if ('revision' in change.data && change.data.revision !== Number(stored.revision ?? 1) + 1) {
      throw new Refusal('validation_failed', 'It was changed on another device first.');
    }
    if (isDraft(row) && !isDraft(stored)) throw new Refusal('validation_failed', 'It is on the books already.');
  }
  if (isDraft(row)) return;
  checkLock(store, device.companyId, table, [stored, row]);
  if (table === 'invoices' || table === 'payments') checkNumber(store, device, table, change, row, changes);
}

function checkLock(store: Store, companyId: string, table: RecordTable, states: readonly (RowData | null)[]) {
  const stamp = ({ data }: CompanyRow) => `${data.updated_at} ${data.hlc}`;
  // Two devices may have made a row each for the setting: the later one wins, as on the devices.
  const [setting] = readRows(store, companyId, 'company_settings')
    .filter(({ data }) => data.key === 'tax.lock_before')
    .sort((a, b) => (stamp(a) < stamp(b) ? 1 : -1));
  const lock = readJson(`${setting?.data.value ?? ''}`);
  if (typeof lock !== 'string') return;
  const locked = states.map((state) => `${state?.[recordDate[table]] ?? lock}`).find((date) => date < lock);
  if (locked) throw new Refusal('period_locked', `${locked} is before the lock date ${lock}.`);
}

function checkNumber(
  store: Store,
  { companyId, deviceId }: SyncedDevice,
  table: 'invoices' | 'payments',
  change: Change,
  row: RowData,
  changes: readonly Change[],
) {
  // An expense bears whatever number its receipt shows.
  if (!('number' in change.data) || !row.number || row.doc_type === 'expense') return;
  const number = `${row.number}`;
  const removed = readRows(store, companyId, 'numbering_devices').some(
    ({ data }) => data.device_id === deviceId && data.removed_at && !data.deleted_at,
  );
  if (removed) throw new Refusal('device_removed', 'This device was removed from billing.');
  const owner = numberOwner(table, row);
  if (!isNumberUsed(store, companyId, owner, number, change.id)) return;
  const seriesId = `${row.series_id ?? ''}`;
  const series =
    readRow(store, companyId, 'number_series', seriesId) ?? changes.find((one) => one.id === seriesId)?.data ?? null;
  const parts = series && BillNumbers.parse(number, `${series.prefix ?? ''}`);
  let reset: SeriesReset | null = null;
  if (parts) {
    const start = number.slice(0, -`${parts.n}`.length);
    const from = Math.max(parts.n + 1, Number(series.next_number ?? 1));
    reset = { seriesId, next: nextUnused(store, companyId, owner, start, from) };
  }
  throw new Refusal('duplicate_number', `${number} is used already.`, reset);
}

/** What a row ties together, and the table of each. */
const ties: Partial<Record<TableName, Readonly<Record<string, RecordTable>>>> = {
  payment_allocations: { payment_id: 'payments', invoice_id: 'invoices' },
  bill_links: { receivable_invoice_id: 'invoices', payable_invoice_id: 'invoices' },
};

/** Money tied to a bill that is not there would count as spent for ever, with nothing to free it from. */
export function checkTies(store: Store, companyId: string, { table, op, data }: Change): void {
  if (op !== 'PUT') return;
  for (const [column, tied] of Object.entries(ties[table] ?? {})) {
    const row = readRow(store, companyId, tied, `${data[column]}`);
    if (row && !isEnded(row)) continue;
    throw new Refusal('validation_failed', 'It is linked to a bill or payment that was refused, cancelled or deleted.');
  }
}
