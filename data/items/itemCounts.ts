import type { Row } from '../store/database';
import { int, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** How many items each category holds, or have each unit as their base unit. An item counts in each of its categories. */
export function itemCountsQuery(companyId: string, column: 'category_id' | 'unit_id'): SqlQuery {
  if (column === 'category_id') {
    return sql`SELECT c.category_id AS id, COUNT(*) AS n FROM item_categories c JOIN items i ON i.id = c.item_id
      WHERE c.company_id = ${companyId} AND c.deleted_at IS NULL AND i.deleted_at IS NULL GROUP BY c.category_id`;
  }
  return sql`SELECT unit_id AS id, COUNT(*) AS n FROM items
    WHERE company_id = ${companyId} AND deleted_at IS NULL AND unit_id IS NOT NULL GROUP BY unit_id`;
}

/** By the id of the category or unit. One without items has no entry. */
export const mapCounts = (rows: readonly Row[]): Readonly<Record<string, number>> =>
  Object.fromEntries(rows.map((row) => [text(row, 'id'), int(row, 'n') ?? 0]));
