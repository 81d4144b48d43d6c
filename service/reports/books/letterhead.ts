import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type Asked, rowsOf } from '../engine/report';

/**
 * The GSTIN on the firm's latest bill of the period. A firm that has given up its registration still files returns for
 * the time before, and needs this number for them.
 */
async function gstinBilledUnder(asked: Asked, firmId: string): Promise<string> {
  const [row = {}] = await rowsOf(
    asked,
    sql`SELECT seller_gstin FROM invoices WHERE company_id = ${asked.companyId} AND firm_id = ${firmId}
      AND doc_date BETWEEN ${asked.from} AND ${asked.to} AND seller_gstin <> '' ORDER BY doc_date DESC, id LIMIT 1`,
  );
  return text(row, 'seller_gstin');
}

/** Data for the heading of a report: the company, and the chosen or else the default firm. */
export async function letterhead(asked: Asked) {
  const chosen = asked.params.firm_id;
  const [row = {}] = await rowsOf(
    asked,
    sql`SELECT c.name, c.fy_start_month, f.id AS firm_id, f.name AS firm_name, f.gstin FROM companies c
      LEFT JOIN firms f ON ${chosen ? sql`f.id = ${chosen}` : sql`1`}
      WHERE c.id = ${asked.companyId} ORDER BY f.is_default DESC, f.created_at, f.id LIMIT 1`,
  );
  const firmId = text(row, 'firm_id');
  return {
    companyName: text(row, 'name'),
    firmId,
    firmName: text(row, 'firm_name'),
    gstin: text(row, 'gstin') || (await gstinBilledUnder(asked, firmId)) || null,
    fyStartMonth: Number(row.fy_start_month) || 4,
  };
}
