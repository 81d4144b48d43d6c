import { type TableName, tableColumns } from '../schema/schema';
import type { DbTransaction, SqlValue } from './database';

/** One statement with its parameters: what a repository's query gives, and what can be run or watched. */
export interface SqlQuery {
  readonly sql: string;
  readonly params: readonly SqlValue[];
}

/** Values by column name, in the order in which the statement names them. */
export type ColumnRecord = Readonly<Record<string, SqlValue>>;

/**
 * Writes a statement, or a piece of one, together with its parameters: pieces may then be put together in any order, and
 * no text that a user typed can become SQL. A value in the template is bound; a piece or `raw` text is put in as it is.
 */
export function sql(texts: TemplateStringsArray, ...values: readonly (SqlValue | SqlQuery)[]): SqlQuery {
  let written = texts[0] ?? '';
  const params: SqlValue[] = [];
  for (const [index, value] of values.entries()) {
    const piece = typeof value === 'object' && value !== null ? value : { sql: '?', params: [value] };
    written += piece.sql + (texts[index + 1] ?? '');
    for (const param of piece.params) params.push(param);
  }
  return { sql: written, params };
}

/** Text of our own as a piece of a statement. Never for anything that came from outside. */
export function raw(text: string): SqlQuery {
  return { sql: text, params: [] };
}

export function joinSql(pieces: readonly SqlQuery[], separator: string): SqlQuery {
  return { sql: pieces.map((piece) => piece.sql).join(separator), params: pieces.flatMap((piece) => piece.params) };
}

/** The values for an IN (…). */
export function sqlList(values: readonly SqlValue[]): SqlQuery {
  return { sql: values.map(() => '?').join(', '), params: values };
}

/** Codes of our own, written out for an IN (…): SQLite chooses an index by them only when it sees them. */
export const sqlCodes = (codes: Iterable<string>): string => Array.from(codes, (code) => `'${code}'`).join(', ');

/** Column names become part of the statement's text, so one that the schema lacks must never get there. */
export function assertColumns(table: string, columns: readonly string[], known: ReadonlySet<string>): void {
  const unknown = columns.find((column) => !known.has(column));
  if (unknown !== undefined) throw new Error(`unknown column ${table}.${unknown}`);
}

export function insertSql(table: string, row: ColumnRecord, known: ReadonlySet<string>): SqlQuery {
  const columns = Object.keys(row);
  assertColumns(table, columns, known);
  const places = columns.map(() => '?').join(', ');
  return { sql: `INSERT INTO ${table} (${columns.join(', ')}) VALUES (${places})`, params: Object.values(row) };
}

export function updateSql(table: string, id: string, row: ColumnRecord, known: ReadonlySet<string>): SqlQuery {
  const columns = Object.keys(row);
  assertColumns(table, columns, known);
  const changes = columns.map((column) => `${column} = ?`).join(', ');
  return { sql: `UPDATE ${table} SET ${changes} WHERE id = ?`, params: [...Object.values(row), id] };
}

/** What one statement can carry; SQLite itself ends at 32,766. */
const maxParams = 30_000;

/**
 * Adds rows that name the same columns, in one statement as a rule: in a browser each statement is a message to the
 * database's worker, and SQLite compiles it anew each time.
 */
export async function insertRows<Columns extends string>(
  tx: Pick<DbTransaction, 'execute'>,
  table: TableName,
  rows: readonly Readonly<Record<Columns, SqlValue>>[],
): Promise<void> {
  const [first] = rows;
  if (!first) return;
  const columns = Object.keys(first) as Columns[];
  const { sql } = insertSql(table, first, tableColumns[table]);
  const places = sql.slice(sql.lastIndexOf('('));
  const atOnce = Math.floor(maxParams / columns.length);
  for (let start = 0; start < rows.length; start += atOnce) {
    const part = rows.slice(start, start + atOnce);
    await tx.execute(
      sql + `, ${places}`.repeat(part.length - 1),
      part.flatMap((row) => columns.map((column) => row[column])),
    );
  }
}

/** An amount as a statement's parameter. The database client takes no big integers. */
export function sqlInt(value: bigint): number {
  const number = Number(value);
  if (!Number.isSafeInteger(number)) throw new RangeError(`${value} cannot be stored to the last unit`);
  return number;
}
