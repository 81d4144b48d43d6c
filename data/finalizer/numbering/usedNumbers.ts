import { Numbering } from '@/domain/numbering/numbering';
import type { TableName } from '../../schema/schema';
import type { DbReader, Row } from '../../store/database';
import { int, str, text } from '../../store/rowReaders';
import { raw, sql } from '../../store/sql';
import { rowsSetAside } from '../../unsent/setAside';
import { paymentKinds } from '../kinds';
import type { SeriesKey } from '../records';

/**
 * Numbers must be unique within this space: a firm's documents of one type, or its payments of one kind, in one fiscal
 * year.
 */
export interface NumberSpace extends Omit<SeriesKey, 'orgId'> {
  readonly fy: string;
}

/** Returns the table that stores documents or payments of a type, and its columns for the type and the date. */
export const recordsOf = (docType: string): { table: TableName; type: string; code: string; date: string } => {
  const kind = (['in', 'out'] as const).find((one) => paymentKinds[one].docType === docType);
  return kind
    ? { table: 'payments', type: 'kind', code: kind, date: 'pay_date' }
    : { table: 'invoices', type: 'doc_type', code: docType, date: 'doc_date' };
};

/**
 * Finds the records with the given number, including cancelled ones and those that are set aside until their user signs
 * in again. The unary plus keeps SQLite from using an index by firm or type, which would read far more rows.
 */
async function recordsWithNumber(
  db: DbReader,
  space: NumberSpace,
  number: string,
  setAsideRows?: readonly Row[],
): Promise<Row[]> {
  const { table, type, code, date } = recordsOf(space.docType);
  const { companyId, firmId, fy } = space;
  const query = sql`SELECT id, series_id, fy, ${raw(date)} AS day,
      (SELECT fy_start_month FROM companies WHERE id = ${companyId}) AS start
    FROM ${raw(table)} WHERE company_id = ${companyId} AND number = ${number} AND +firm_id = ${firmId}
      AND +${raw(type)} = ${code} AND +status <> 'draft' AND +deleted_at IS NULL`;
  const setAsideRecords = (setAsideRows ?? (await rowsSetAside(db, table))).filter(
    (row) => row.number === number && row.firm_id === firmId && row[type] === code,
  );
  const rows = [
    ...(await db.getAll(query.sql, query.params)),
    ...setAsideRecords.map((row): Row => ({ ...row, day: row[date] })),
  ];
  // Earlier versions of the app did not update `fy` when a record was moved to another year, so its date is checked
  // too.
  return rows.filter((row) => row.fy === fy || Numbering.fiscalYear(text(row, 'day'), int(row, 'start') ?? 4) === fy);
}

/** Whether another record has this number. `exceptId` is the record that the number is for. */
export async function isNumberUsed(db: DbReader, space: NumberSpace, number: string, exceptId = ''): Promise<boolean> {
  return (await recordsWithNumber(db, space, number)).some((row) => row.id !== exceptId);
}

/** Id of the series that issued a number, read from the record that has this number. */
export async function seriesOfNumber(db: DbReader, space: NumberSpace, number: string): Promise<string | null> {
  const [record] = await recordsWithNumber(db, space, number);
  return record ? str(record, 'series_id') : null;
}

/** The first counter, starting at `from`, whose number is not used. */
export async function nextUnused(
  db: DbReader,
  space: NumberSpace,
  from: number,
  numberOf: (counter: number) => string,
): Promise<number> {
  const setAsideRows = await rowsSetAside(db, recordsOf(space.docType).table);
  let next = from;
  while ((await recordsWithNumber(db, space, numberOf(next), setAsideRows)).length > 0) next += 1;
  return next;
}
