import { Numbering } from '@/domain/numbering/numbering';
import type { TableName } from '../../schema/schema';
import type { DbReader, Row } from '../../store/database';
import { int, str, text } from '../../store/rowReaders';
import { raw, sql } from '../../store/sql';
import { rowsSetAside } from '../../unsent/setAside';
import { paymentKinds } from '../kinds';
import type { SeriesKey } from '../records';

/** What numbers must differ within: a firm's documents of one type, or its payments of one kind, in one fiscal year. */
export interface NumberSpace extends Omit<SeriesKey, 'orgId'> {
  readonly fy: string;
}

/** The table of what a series numbers, with the columns of its type and its day. */
export const recordsOf = (docType: string): { table: TableName; type: string; code: string; date: string } => {
  const kind = (['in', 'out'] as const).find((one) => paymentKinds[one].docType === docType);
  return kind
    ? { table: 'payments', type: 'kind', code: kind, date: 'pay_date' }
    : { table: 'invoices', type: 'doc_type', code: docType, date: 'doc_date' };
};

/**
 * The records that bear a number: cancelled ones keep theirs, and so do those that wait until somebody signs in again. The plus
 * signs keep SQLite from going by the firm or the type: it would read all that was ever billed for each new bill.
 */
async function bearersOf(db: DbReader, space: NumberSpace, number: string, aside?: readonly Row[]): Promise<Row[]> {
  const { table, type, code, date } = recordsOf(space.docType);
  const { companyId, firmId, fy } = space;
  const query = sql`SELECT id, series_id, fy, ${raw(date)} AS day,
      (SELECT fy_start_month FROM companies WHERE id = ${companyId}) AS start
    FROM ${raw(table)} WHERE company_id = ${companyId} AND number = ${number} AND +firm_id = ${firmId}
      AND +${raw(type)} = ${code} AND +status <> 'draft' AND +deleted_at IS NULL`;
  const away = (aside ?? (await rowsSetAside(db, table))).filter(
    (row) => row.number === number && row.firm_id === firmId && row[type] === code,
  );
  const rows = [...(await db.getAll(query.sql, query.params)), ...away.map((row): Row => ({ ...row, day: row[date] }))];
  // Earlier versions of the app moved a record into another year and left it the old one's name.
  return rows.filter((row) => row.fy === fy || Numbering.fiscalYear(text(row, 'day'), int(row, 'start') ?? 4) === fy);
}

/** Whether another record bears the number; `exceptId` names the record that asks. */
export async function isNumberUsed(db: DbReader, space: NumberSpace, number: string, exceptId = ''): Promise<boolean> {
  return (await bearersOf(db, space, number)).some((row) => row.id !== exceptId);
}

/** The series that gave out a number, as the record that bears it says. */
export async function seriesOfNumber(db: DbReader, space: NumberSpace, number: string): Promise<string | null> {
  const [bearer] = await bearersOf(db, space, number);
  return bearer ? str(bearer, 'series_id') : null;
}

/** The first counter from `from` on whose number no record bears. */
export async function nextUnused(
  db: DbReader,
  space: NumberSpace,
  from: number,
  numberOf: (counter: number) => string,
): Promise<number> {
  const aside = await rowsSetAside(db, recordsOf(space.docType).table);
  let next = from;
  while ((await bearersOf(db, space, numberOf(next), aside)).length > 0) next += 1;
  return next;
}
