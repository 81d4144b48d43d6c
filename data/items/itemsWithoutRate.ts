import type { Row } from '../store/database';
import { text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/**
 * Active items without a GST rate, which are billed without GST. Exempt items are not among them, since they have a tax
 * group or tax rate.
 */
export const itemsWithoutRateQuery = (companyId: string): SqlQuery =>
  sql`SELECT name FROM items WHERE company_id = ${companyId} AND deleted_at IS NULL AND is_active = 1
    AND tax_group_id IS NULL AND tax_rate_id IS NULL AND CAST(COALESCE(gst_rate, '0') AS REAL) = 0
    ORDER BY name COLLATE NOCASE`;

export const mapItemNames = (rows: readonly Row[]): string[] => rows.map((row) => text(row, 'name'));
