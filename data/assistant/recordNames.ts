import type { TableName } from '../schema/schema';
import type { Row } from '../store/database';
import { text } from '../store/rowReaders';
import { joinSql, raw, type SqlQuery, sql } from '../store/sql';

/** The names of all records in these tables. Includes deleted ones, since other records may still refer to them. */
export function recordNamesQuery(companyId: string, tables: readonly TableName[]): SqlQuery {
  return joinSql(
    tables.map((table) => sql`SELECT id, name FROM ${raw(table)} WHERE company_id = ${companyId}`),
    ' UNION ALL ',
  );
}

export function mapRecordNames(rows: readonly Row[]): Map<string, string> {
  return new Map(rows.map((row) => [text(row, 'id'), text(row, 'name')]));
}
