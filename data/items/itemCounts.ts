import type { Row } from '../store/database';
import { int, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** Counts the items of each category, or of each base unit. An item with several categories counts in each. */
export function itemCountsQuery(companyId: string, column: 'category_id' | 'unit_id'): SqlQuery {
  if (column === 'category_id') {
    return sql`SELECT c.category_id AS id, COUNT(*) AS n FROM item_categories c JOIN items i ON i.id = c.item_id
      WHERE c.company_id = ${companyId} AND c.deleted_at IS NULL AND i.deleted_at IS NULL GROUP BY c.category_id`;
  }
  return sql`SELECT unit_id AS id, COUNT(*) AS n FROM items
    WHERE company_id = ${companyId} AND deleted_at IS NULL AND unit_id IS NOT NULL GROUP BY unit_id`;
}

/** Maps the id of a category or unit to its number of items. Categories and units without items are absent. */
export const mapCounts = (rows: readonly Row[]): Readonly<Record<string, number>> =>
  Object.fromEntries(rows.map((row) => [text(row, 'id'), int(row, 'n') ?? 0]));
