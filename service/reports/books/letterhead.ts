import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type Asked, rowsOf } from '../engine/report';

/** Whose report it is: the company, and the chosen firm or else the default one. */
export async function letterhead(asked: Asked) {
  const chosen = asked.params.firm_id;
  const [row = {}] = await rowsOf(
    asked,
    sql`SELECT c.name, c.fy_start_month, f.id AS firm_id, f.name AS firm_name, f.gstin FROM companies c
      LEFT JOIN firms f ON ${chosen ? sql`f.id = ${chosen}` : sql`1`}
      WHERE c.id = ${asked.companyId} ORDER BY f.is_default DESC, f.created_at, f.id LIMIT 1`,
  );
  return {
    companyName: text(row, 'name'),
    firmId: text(row, 'firm_id'),
    firmName: text(row, 'firm_name'),
    gstin: text(row, 'gstin') || null,
    fyStartMonth: Number(row.fy_start_month) || 4,
  };
}
