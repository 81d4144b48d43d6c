import type { SqlValue } from '@/data/store/database';
import { fiscalYear } from '@/domain/numbering/fiscalYear';
import { type RowData, readRow } from '../store/companyRows';
import type { Store } from '../store/store';
import type { SavedRecord } from '../sync/upload';
import type { Change } from '../sync/uploadBody';

/** What numbers must differ within: the columns of a bill or payment that name its series. */
export interface NumberOwner {
  readonly table: 'invoices' | 'payments';
  readonly firmId: SqlValue;
  /** A document type, or a payment's kind. */
  readonly kind: SqlValue;
  readonly fy: SqlValue;
}

type SeriesColumns = { readonly [Column in 'doc_type' | 'firm_id' | 'fy']?: SqlValue };

/** The bills or payments that a series numbers, by its document type. */
export function seriesOwner({ doc_type: type, firm_id: firmId = null, fy = null }: SeriesColumns): NumberOwner {
  const [, kind] = /^payment_(in|out)$/.exec(`${type}`) ?? [];
  return { table: kind ? 'payments' : 'invoices', firmId, kind: kind ?? type ?? null, fy };
}

export function numberOwner(table: 'invoices' | 'payments', row: RowData): NumberOwner {
  const kind = row[table === 'invoices' ? 'doc_type' : 'kind'] ?? null;
  return { table, firmId: row.firm_id ?? null, kind, fy: row.fy ?? null };
}

const dayOf = { invoices: 'doc_date', payments: 'pay_date' } as const;

// The table's name stands in the statement, as only that lets SQLite use the index made for it.
const usedSql = (table: 'invoices' | 'payments') => `SELECT data ->> 'fy' AS fy, data ->> '${dayOf[table]}' AS day
  FROM company_rows
  WHERE company_id = ? AND name = '${table}' AND data ->> 'number' = ? AND data ->> 'firm_id' IS ?
    AND data ->> '${table === 'invoices' ? 'doc_type' : 'kind'}' IS ? AND row_id <> ?
    AND data ->> 'status' <> 'draft' AND data ->> 'deleted_at' IS NULL`;
const sqlOf = { invoices: usedSql('invoices'), payments: usedSql('payments') };

const yearOf = (store: Store, companyId: string, day: SqlValue) =>
  fiscalYear(`${day}`, Number(readRow(store, companyId, 'companies', companyId)?.fy_start_month ?? 4));

/** Whether another bill or payment on file bears the number. A cancelled one keeps its own. */
export function isNumberUsed(
  store: Store,
  companyId: string,
  { table, firmId, kind, fy }: NumberOwner,
  number: string,
  exceptId = '',
): boolean {
  const bearers = store.all<{ fy: string; day: string }>(sqlOf[table], companyId, number, firmId, kind, exceptId);
  // Earlier versions of the app moved a record into another year and left it the old one's name.
  return bearers.some((row) => row.fy === fy || yearOf(store, companyId, row.day) === fy);
}

/** Whether an edit moves a bill or payment into another year. */
export function isInOtherYear(store: Store, companyId: string, { table, before, after }: SavedRecord): boolean {
  if ((table !== 'invoices' && table !== 'payments') || !before) return false;
  const [from, to] = [before, after].map((row) => yearOf(store, companyId, row[dayOf[table]] ?? null));
  return from !== to;
}

/** A bill or payment that moves to another day belongs to the year of that day, also where its device does not say so. */
export function inItsYear(store: Store, companyId: string, { table, op, data }: Change, row: RowData): RowData {
  if ((table !== 'invoices' && table !== 'payments') || op !== 'PATCH' || !data[dayOf[table]]) return row;
  return { ...row, fy: yearOf(store, companyId, row[dayOf[table]] ?? null) };
}

/** The number that a series gave out last. Those of a device's own series bear its letter. */
export const lastNumberOf = ({ prefix, device_code: letter, next_number: next }: RowData) =>
  `${prefix ?? ''}${letter ? `${letter}-` : ''}${Number(next ?? 1) - 1}`;

/** The first counter from `from` on that no bill bears; `start` is what stands before it in the number. */
export function nextUnused(store: Store, companyId: string, owner: NumberOwner, start: string, from: number): number {
  let next = from;
  // Beyond the safe integers, adding one gives the same number again.
  while (Number.isSafeInteger(next) && isNumberUsed(store, companyId, owner, `${start}${next}`)) next += 1;
  return next;
}
