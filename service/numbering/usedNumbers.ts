import type { SqlValue } from '@/data/store/database';
import { fiscalYear } from '@/domain/numbering/fiscalYear';
import { type RowData, readRow } from '../store/companyRows';
import type { Store } from '../store/store';
import type { SavedRecord } from '../sync/upload';
import type { Change } from '../sync/uploadBody';

/** Bills or payments among which each number may occur only once: those of one firm, kind and financial year. */
export interface NumberOwner {
  readonly table: 'invoices' | 'payments';
  readonly firmId: SqlValue;
  /** A document type, or a payment's kind. */
  readonly kind: SqlValue;
  readonly fy: SqlValue;
}

type SeriesColumns = { readonly [Column in 'doc_type' | 'firm_id' | 'fy']?: SqlValue };

/**
 * Returns the group of bills or payments to which a series gives numbers. For payments, the document type of the series
 * is `payment_in` or `payment_out`.
 */
export function seriesOwner({ doc_type: type, firm_id: firmId = null, fy = null }: SeriesColumns): NumberOwner {
  const [, kind] = /^payment_(in|out)$/.exec(`${type}`) ?? [];
  return { table: kind ? 'payments' : 'invoices', firmId, kind: kind ?? type ?? null, fy };
}

export function numberOwner(table: 'invoices' | 'payments', row: RowData): NumberOwner {
  const kind = row[table === 'invoices' ? 'doc_type' : 'kind'] ?? null;
  return { table, firmId: row.firm_id ?? null, kind, fy: row.fy ?? null };
}

const dayOf = { invoices: 'doc_date', payments: 'pay_date' } as const;

// The table's name is part of the SQL and not a parameter: only then can SQLite use the index made for this table.
const bearersSql = (table: NumberOwner['table'], kind: string) => `SELECT row_id AS id, data ->> 'firm_id' AS firmId,
    data ->> '${kind}' AS kind, data ->> 'fy' AS fy, data ->> '${dayOf[table]}' AS day
  FROM company_rows WHERE company_id = ? AND name = '${table}' AND data ->> 'number' = ?
    AND data ->> 'status' <> 'draft' AND data ->> 'deleted_at' IS NULL`;
const sqlOf = { invoices: bearersSql('invoices', 'doc_type'), payments: bearersSql('payments', 'kind') };

const startMonthOf = (store: Store, companyId: string) =>
  Number(readRow(store, companyId, 'companies', companyId)?.fy_start_month ?? 4);

const yearOf = (store: Store, companyId: string, day: SqlValue) => fiscalYear(`${day}`, startMonthOf(store, companyId));

type Bearer = Omit<NumberOwner, 'table'> & { readonly id: string; readonly day: SqlValue };

const spaceOf = ({ firmId, kind, fy }: Omit<NumberOwner, 'table'>) => JSON.stringify([firmId, kind, fy]);

/**
 * Looks up which numbers are used by stored bills and payments. Bills of different firms, types or financial years may
 * have the same number. The result for each number is cached: otherwise the check of an upload with a thousand such
 * bills would read all of them a thousand times. Create a new instance after something was saved.
 */
export class UsedNumbers {
  private readonly store: Store;
  private readonly companyId: string;
  /**
   * The ids of the bills or payments that have a number: by table and number, then by firm, kind and financial year
   * (`spaceOf`).
   */
  private readonly bearers = new Map<string, ReadonlyMap<string, ReadonlySet<string>>>();

  constructor(store: Store, companyId: string) {
    this.store = store;
    this.companyId = companyId;
  }

  /**
   * Whether a bill or payment other than `exceptId` has the number. Cancelled bills and payments keep their numbers.
   */
  has(owner: NumberOwner, number: string, exceptId = ''): boolean {
    const key = `${owner.table} ${number}`;
    const bearers = this.bearers.get(key) ?? this.bearersOf(owner.table, number);
    this.bearers.set(key, bearers);
    const ids = bearers.get(spaceOf(owner));
    return ids !== undefined && (ids.size > 1 || !ids.has(exceptId));
  }

  /** The first counter from `from` on whose number is unused. `start` is the part of the number before the counter. */
  nextUnused(owner: NumberOwner, start: string, from: number): number {
    let next = from;
    // Beyond the safe integers, adding 1 gives the same number again, and the loop would never end.
    while (Number.isSafeInteger(next) && this.has(owner, `${start}${next}`)) next += 1;
    return next;
  }

  private bearersOf(table: NumberOwner['table'], number: string) {
    const bearers = new Map<string, Set<string>>();
    const rows = this.store.all<Bearer>(sqlOf[table], this.companyId, number);
    const startMonth = rows.length > 0 ? startMonthOf(this.store, this.companyId) : 0;
    for (const row of rows) {
      // Earlier versions of the app kept `fy` when a record was moved to a date in another financial year. So the
      // number counts in both years.
      for (const fy of [row.fy, fiscalYear(`${row.day}`, startMonth)]) {
        const space = spaceOf({ ...row, fy });
        bearers.set(space, (bearers.get(space) ?? new Set()).add(row.id));
      }
    }
    return bearers;
  }
}

/** Whether an edit moves a bill or payment into another financial year. */
export function isInOtherYear(store: Store, companyId: string, { table, before, after }: SavedRecord): boolean {
  if ((table !== 'invoices' && table !== 'payments') || !before) return false;
  const [from, to] = [before, after].map((row) => yearOf(store, companyId, row[dayOf[table]] ?? null));
  return from !== to;
}

/**
 * Sets `fy` to the financial year of the new date if an edit moves a bill or payment to another day. Earlier versions
 * of the app do not do so.
 */
export function inItsYear(store: Store, companyId: string, { table, op, data }: Change, row: RowData): RowData {
  if ((table !== 'invoices' && table !== 'payments') || op !== 'PATCH' || !data[dayOf[table]]) return row;
  return { ...row, fy: yearOf(store, companyId, row[dayOf[table]] ?? null) };
}

/** The last number that a series gave out. Numbers of a device's own series contain the device's letter. */
export const lastNumberOf = ({ prefix, device_code: letter, next_number: next }: RowData) =>
  `${prefix ?? ''}${letter ? `${letter}-` : ''}${Number(next ?? 1) - 1}`;
