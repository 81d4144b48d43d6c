import { type TableName, tableColumns } from '../schema/schema';
import type { DbTransaction, SqlValue } from './database';

/** An SQL statement, or a part of one, with its parameters. */
export interface SqlQuery {
  readonly sql: string;
  readonly params: readonly SqlValue[];
}

/** Values by column name. */
export type ColumnRecord = Readonly<Record<string, SqlValue>>;

/**
 * Template tag that builds a statement, or a part of one, with its parameters. Plain values are bound as parameters, so
 * they cannot become SQL. Values made by `sql` or `raw` are inserted as SQL.
 */
export function sql(texts: TemplateStringsArray, ...values: readonly (SqlValue | SqlQuery)[]): SqlQuery {
  let statement = texts[0] ?? '';
  const params: SqlValue[] = [];
  for (const [index, value] of values.entries()) {
    const piece = typeof value === 'object' && value !== null ? value : { sql: '?', params: [value] };
    statement += piece.sql + (texts[index + 1] ?? '');
    for (const param of piece.params) params.push(param);
  }
  return { sql: statement, params };
}

/** Inserts text into a statement as it is. Never use it for outside input. */
export function raw(text: string): SqlQuery {
  return { sql: text, params: [] };
}

export function joinSql(pieces: readonly SqlQuery[], separator: string): SqlQuery {
  return { sql: pieces.map((piece) => piece.sql).join(separator), params: pieces.flatMap((piece) => piece.params) };
}

/** The bound values of an IN (…). */
export function sqlList(values: readonly SqlValue[]): SqlQuery {
  return { sql: values.map(() => '?').join(', '), params: values };
}

/**
 * Constant codes for an IN (…), written into the statement as text. Unlike `sqlList`, they can be part of a plain
 * string, which has no parameters.
 */
export const sqlCodes = (codes: Iterable<string>): string => Array.from(codes, (code) => `'${code}'`).join(', ');

/**
 * Checks that all columns exist. Their names are written into the SQL text, so an unknown name could be an injection.
 */
export function assertColumns(table: string, columns: readonly string[], known: ReadonlySet<string>): void {
  const unknown = columns.find((column) => !known.has(column));
  if (unknown !== undefined) throw new Error(`unknown column ${table}.${unknown}`);
}

export function insertSql(table: string, row: ColumnRecord, known: ReadonlySet<string>): SqlQuery {
  const columns = Object.keys(row);
  assertColumns(table, columns, known);
  const placeholders = columns.map(() => '?').join(', ');
  return { sql: `INSERT INTO ${table} (${columns.join(', ')}) VALUES (${placeholders})`, params: Object.values(row) };
}

export function updateSql(table: string, id: string, row: ColumnRecord, known: ReadonlySet<string>): SqlQuery {
  const columns = Object.keys(row);
  assertColumns(table, columns, known);
  const assignments = columns.map((column) => `${column} = ?`).join(', ');
  return { sql: `UPDATE ${table} SET ${assignments} WHERE id = ?`, params: [...Object.values(row), id] };
}

/** Maximum number of parameters in one statement. SQLite's own limit is 32,766. */
const maxParams = 30_000;

/**
 * Inserts rows that all have the same columns, in as few statements as possible: in a browser, each statement is a
 * message to the database's worker, and SQLite compiles it anew.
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
  const placeholders = sql.slice(sql.lastIndexOf('('));
  const rowsPerStatement = Math.floor(maxParams / columns.length);
  for (let start = 0; start < rows.length; start += rowsPerStatement) {
    const part = rows.slice(start, start + rowsPerStatement);
    await tx.execute(
      sql + `, ${placeholders}`.repeat(part.length - 1),
      part.flatMap((row) => columns.map((column) => row[column])),
    );
  }
}

/** Converts an amount to a statement's parameter, since the database client accepts no bigint. */
export function sqlInt(value: bigint): number {
  const number = Number(value);
  if (!Number.isSafeInteger(number)) throw new RangeError(`${value} cannot be stored to the last unit`);
  return number;
}
