import type { TableName } from '@/data/schema/schema';
import { Hlc } from '@/data/store/clock';
import { type CompanyRow, operationOf, type RowData, readRow, readRowsWith, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import type { Change } from './uploadBody';
import type { SyncedDevice } from './uploads';

/** One row that an upload changed. */
export interface AppliedChange {
  readonly table: TableName;
  readonly id: string;
  readonly before: RowData | null;
  readonly after: RowData | null;
}

/** A change with what it did. Both states are null when it edits a row that is not on file. */
export type Written = Change & AppliedChange;

export interface Sender extends SyncedDevice {
  readonly userId: string;
  readonly permissions: ReadonlySet<string>;
  /** The last operation that the device had taken in when it made its changes. Null when it does not say. */
  readonly seenOp: number | null;
}

/** The tables whose rows post to the books, with the column of their date. */
export const recordDate = {
  invoices: 'doc_date',
  payments: 'pay_date',
  cash_transfers: 'transfer_date',
  stock_transfers: 'transfer_date',
} as const;
export type RecordTable = keyof typeof recordDate;

export const isDraft = (row: RowData) => row.status === 'draft';
export const isEnded = (row: RowData) =>
  Boolean(row.deleted_at) || !['finalized', 'draft'].includes(`${row.status ?? 'finalized'}`);

/** What changes with every save, and tells nothing of what the user did. */
export const stampColumns: ReadonlySet<string> = new Set(['hlc', 'sync_status', 'updated_at']);

/** The columns that a change is about. That a record was printed changes nothing of it. */
export const editedColumns = ({ data }: Change) =>
  Object.keys(data).filter((column) => !stampColumns.has(column) && !['printed_at', 'print_count'].includes(column));

/** Whether a change carries postings with it, which must not meet a record that another device has changed meanwhile. */
export const changesBooks = (change: Change) =>
  change.table in recordDate && (change.op === 'PUT' || editedColumns(change).length > 0);

/** A change to a bill, payment or transfer, with the row that it leaves. */
export type SavedRecord = Written & { readonly table: RecordTable; readonly after: RowData };

/** Each record once, with all that the transaction changes of it: judged change by change, a thousand would take a million looks. */
function outcomesOf(changes: readonly SavedRecord[]): SavedRecord[] {
  const outcomes = new Map<string, SavedRecord>();
  for (const change of changes) {
    const key = `${change.table} ${change.id}`;
    const first = outcomes.get(key);
    const { before, data } = first ?? change;
    const op = first?.op === 'PUT' ? 'PUT' : change.op;
    outcomes.set(key, { ...change, op, before, data: { ...data, ...change.data } });
  }
  return [...outcomes.values()];
}

/**
 * A transaction that is written and not yet kept: the rules look at the company as it would be afterwards. Each row is read
 * once, however many others name it: one bill may come with thousands of links.
 */
export class Upload {
  readonly store: Store;
  readonly sender: Sender;
  readonly written: readonly Written[];
  readonly records: readonly SavedRecord[];
  private readonly recordsById: ReadonlyMap<unknown, SavedRecord>;
  /** By which the stamps of the sender end. */
  private readonly device: string;
  private readonly rows = new Map<string, RowData | null>();
  private readonly rowLists = new Map<string, CompanyRow[]>();

  constructor(store: Store, sender: Sender, written: readonly Written[]) {
    this.store = store;
    this.sender = sender;
    this.device = new Hlc(sender.deviceId).device;
    this.written = written;
    this.records = outcomesOf(written.filter((one): one is SavedRecord => changesBooks(one) && one.after !== null));
    this.recordsById = new Map(this.records.map((record) => [record.id, record]));
  }

  /** The record of that id, if this transaction saves it. */
  record(id: unknown): SavedRecord | undefined {
    return this.recordsById.get(id);
  }

  /** The rows of one table as this transaction leaves them. */
  saved(table: TableName) {
    return this.written.filter((one): one is Written & { after: RowData } => one.table === table && one.after !== null);
  }

  row(table: TableName, id: unknown): RowData | null {
    const key = `${table} ${id}`;
    const known = this.rows.get(key);
    if (known !== undefined) return known;
    const row = readRow(this.store, this.sender.companyId, table, `${id}`);
    this.rows.set(key, row);
    return row;
  }

  /** Whether another device wrote a row, and the sender had not heard of that. */
  isUnknown({ table, id, data }: CompanyRow): boolean {
    const { companyId, seenOp } = this.sender;
    const isOwn = `${data.hlc}`.endsWith(this.device);
    return !isOwn && operationOf(this.store, companyId, table, id) > (seenOp ?? 0);
  }

  /** The rows that name an id in one column, without those that were deleted. */
  rowsWith(table: TableName, column: string, id: unknown): readonly CompanyRow[] {
    const key = `${table} ${column} ${id}`;
    const known = this.rowLists.get(key);
    if (known) return known;
    const rows = readRowsWith(this.store, this.sender.companyId, table, column, `${id}`).filter(
      ({ data }) => !data.deleted_at,
    );
    this.rowLists.set(key, rows);
    return rows;
  }

  /** What a rule changes by itself. */
  write(rows: readonly CompanyRow[]): void {
    writeRows(this.store, this.sender.companyId, rows);
    this.rows.clear();
    this.rowLists.clear();
  }
}
