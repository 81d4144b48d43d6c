import type { TableName } from '@/data/schema/schema';
import { Hlc } from '@/data/store/clock';
import { type CompanyRow, operationOf, type RowData, readRow, readRowsWith, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import type { Change } from './uploadBody';
import type { SyncedDevice } from './uploads';

/** One row that an upload changed, before and after. */
export interface AppliedChange {
  readonly table: TableName;
  readonly id: string;
  readonly before: RowData | null;
  readonly after: RowData | null;
}

/**
 * An uploaded change and its effect. `before` and `after` are both null if the change edits a row that does not exist.
 */
export type Written = Change & AppliedChange;

export interface Sender extends SyncedDevice {
  readonly userId: string;
  readonly permissions: ReadonlySet<string>;
  /**
   * Id of the last operation that the device had received when it made its changes. Null if the device does not say.
   */
  readonly seenOp: number | null;
}

/** The tables of records that have postings, and the column of their date. */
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

/** Columns that change with every save, and say nothing about what the user did. */
export const stampColumns: ReadonlySet<string> = new Set(['hlc', 'sync_status', 'updated_at']);

/** The columns that a change edits. Printing a record does not count as an edit. */
export const editedColumns = ({ data }: Change) =>
  Object.keys(data).filter((column) => !stampColumns.has(column) && !['printed_at', 'print_count'].includes(column));

/**
 * Whether a change saves a bill, payment or transfer. Such an edit is never merged with another device's edit, since
 * its postings would not fit the merged record.
 */
export const changesBooks = (change: Change) =>
  change.table in recordDate && (change.op === 'PUT' || editedColumns(change).length > 0);

/** A change whose row exists afterwards. */
export type Saved = Written & { readonly after: RowData };

/** A saved bill, payment or transfer. */
export type SavedRecord = Saved & { readonly table: RecordTable };

/**
 * A transaction that is written but not committed yet, so that the rules see the company as it would be afterwards.
 * Rows are kept once they are read, since thousands of links may name the same bill.
 */
export class Upload {
  readonly store: Store;
  readonly sender: Sender;
  readonly written: readonly Written[];
  readonly records: readonly SavedRecord[];
  private readonly recordsById: ReadonlyMap<unknown, SavedRecord>;
  /** The last part of the sender's `hlc`s, which names its device. */
  private readonly device: string;
  private readonly rows = new Map<string, RowData | null>();
  private readonly rowLists = new Map<string, CompanyRow[]>();
  private readonly savedLists = new Map<string, ReadonlyMap<unknown, readonly Saved[]>>();

  constructor(store: Store, sender: Sender, written: readonly Written[]) {
    this.store = store;
    this.sender = sender;
    this.device = new Hlc(sender.deviceId).device;
    this.written = written;
    this.records = written.filter((one): one is SavedRecord => changesBooks(one) && one.after !== null);
    this.recordsById = new Map(this.records.map((record) => [record.id, record]));
  }

  /** The record with this id, if this transaction saves it. */
  record(id: unknown): SavedRecord | undefined {
    return this.recordsById.get(id);
  }

  /** The rows of one table that this transaction saves. */
  saved(table: TableName): Saved[] {
    return this.written.filter((one): one is Saved => one.table === table && one.after !== null);
  }

  /** The rows of one table that this transaction saves and that have `id` in `column`. */
  savedWith(table: TableName, column: string, id: unknown): readonly Saved[] {
    const key = `${table} ${column}`;
    const lists = this.savedLists.get(key) ?? Map.groupBy(this.saved(table), ({ after }) => after[column]);
    this.savedLists.set(key, lists);
    return lists.get(id) ?? [];
  }

  row(table: TableName, id: unknown): RowData | null {
    const key = `${table} ${id}`;
    const known = this.rows.get(key);
    if (known !== undefined) return known;
    const row = readRow(this.store, this.sender.companyId, table, `${id}`);
    this.rows.set(key, row);
    return row;
  }

  /** Whether another device wrote this row and the sender had not received it yet. */
  isUnknown({ table, id, data }: CompanyRow): boolean {
    const { companyId, seenOp } = this.sender;
    const isOwn = `${data.hlc}`.endsWith(this.device);
    return !isOwn && operationOf(this.store, companyId, table, id) > (seenOp ?? 0);
  }

  /** The stored rows that have `id` in `column`, without deleted ones. */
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

  /** Writes changes that a rule makes itself. */
  write(rows: readonly CompanyRow[]): void {
    writeRows(this.store, this.sender.companyId, rows);
    this.rows.clear();
    this.rowLists.clear();
  }
}
