import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { Decimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { filterDay } from '../documents/invoiceFilter';
import { invoiceStatusSql } from '../documents/settlement';
import type { Row } from '../store/database';
import { dec, num, str, text } from '../store/rowReaders';
import { searchPattern } from '../store/search';
import { joinSql, raw, type SqlQuery, sql, sqlCodes } from '../store/sql';
import { mapRowCount, mapRowWindow, type RowWindow } from '../store/window';
import { UNEXPLAINED } from './stockQueries';

/** A row in an item's history. */
export interface ItemTxnRow {
  readonly key: string;
  readonly source: 'invoice' | 'opening' | 'adjustment' | 'transfer';
  /** Id of the document, item, adjustment or transfer. */
  readonly id: string;
  /** Only set for documents. So are `number` and `status`. */
  readonly docType: string;
  readonly number: string;
  readonly partyName: string | null;
  /** YYYY-MM-DD. */
  readonly date: string;
  /** HH:MM. Empty if not known. */
  readonly time: string;
  /** Name of the godown. Null for a transfer, which has `fromGodown` and `toGodown`. */
  readonly branchName: string | null;
  readonly fromGodown: string | null;
  readonly toGodown: string | null;
  /** In `unitCode`, or in the item's base unit if that is null. */
  readonly qty: Decimal;
  /** In the same unit as `qty`. */
  readonly freeQty: Decimal | null;
  readonly unitCode: string | null;
  readonly unitPrice: Decimal | null;
  readonly status: string;
  /** Reason for an adjustment. Empty if there is none. */
  readonly reason: string;
}

export interface ItemTxnOptions {
  /** YYYY-MM-DD. Date that due dates are compared with. */
  readonly today?: string | null;
  /** Id of a godown. Absent means all godowns. */
  readonly branchId?: string | null;
  readonly search?: string | null;
}

const netQty = raw('ROUND(SUM(CAST(m.qty_delta AS REAL)), 4)');

/**
 * The rows of an item's history, with only a few columns. `windowQuery` adds the other columns for the displayed rows.
 */
function historySql(companyId: string, itemId: string, { branchId, search }: ItemTxnOptions): SqlQuery {
  const inGodown = (alias: string) => (branchId ? sql`AND ${raw(alias)}.branch_id = ${branchId}` : raw(''));
  const pattern = searchPattern(search);
  const searchIn = (texts: string[]) =>
    pattern === null
      ? raw('')
      : sql`AND (${joinSql(
          texts.map((text) => sql`${raw(text)} LIKE ${pattern}`),
          ' OR ',
        )})`;
  // Only documents have a number and a party, so a search finds no other rows.
  const searchNothing = searchIn(["''"]);
  const documents = sql`SELECT 'invoice' AS source, l.id AS "key", i.id, i.doc_date AS date, COALESCE(i.doc_time, '') AS time,
      i.created_at AS created, NULL AS branch_id, NULL AS from_id, NULL AS to_id, NULL AS qty, NULL AS unit
    FROM invoice_lines l JOIN invoices i ON i.id = l.invoice_id
    WHERE l.item_id = ${itemId} AND l.deleted_at IS NULL AND i.company_id = ${companyId} AND i.deleted_at IS NULL
      AND i.status IS NOT 'draft' ${inGodown('i')}
      ${searchIn(['i.number', '(SELECT p.name FROM parties p WHERE p.id = i.party_id)'])}`;
  // The plus sign keeps SQLite from using the index on `item_id`, which would read all movements of the item.
  const openings = sql`SELECT 'opening', 'opening:' || m.branch_id, m.source_id,
      date(MAX(m.moved_at) FILTER (WHERE m.source_type = 'opening'), '+330 minutes'), '',
      MAX(m.created_at), m.branch_id, NULL, NULL, ${netQty}, NULL
    FROM stock_movements m WHERE m.company_id = ${companyId} AND +m.item_id = ${itemId} AND m.source_id = ${itemId}
      AND m.source_type IN ('opening', 'reversal') ${inGodown('m')} ${searchNothing}
    GROUP BY m.branch_id HAVING ${netQty} <> 0`;
  const adjustments = sql`SELECT 'adjustment', 'adjustment:' || m.source_id || ':' || m.branch_id, m.source_id,
      date(MIN(m.moved_at), '+330 minutes'), '',
      MIN(m.moved_at), m.branch_id, NULL, NULL, ${netQty}, NULL
    FROM stock_movements m WHERE m.company_id = ${companyId} AND m.item_id = ${itemId} AND m.source_type = 'adjustment'
      ${inGodown('m')} ${searchNothing}
    GROUP BY m.source_id, m.branch_id`;
  const transfers = sql`SELECT 'transfer', 'transfer:' || t.id || ':' || l.line_no, t.id, t.transfer_date, '',
      t.created_at, NULL, t.from_branch_id, t.to_branch_id, COALESCE(l.unit_qty, l.qty), l.unit_code
    FROM stock_transfer_lines l JOIN stock_transfers t ON t.id = l.transfer_id
    WHERE l.company_id = ${companyId} AND l.item_id = ${itemId} AND t.deleted_at IS NULL
      ${branchId ? sql`AND ${branchId} IN (t.from_branch_id, t.to_branch_id)` : raw('')} ${searchNothing}`;
  return joinSql([documents, openings, adjustments, transfers], ' UNION ALL ');
}

function countQuery(companyId: string, itemId: string, options: ItemTxnOptions = {}): SqlQuery {
  return sql`SELECT COUNT(*) AS n FROM (${historySql(companyId, itemId, options)})`;
}

const newestFirst = raw('r.date DESC, r.time DESC, r.created DESC, r."key"');

function windowQuery(
  companyId: string,
  itemId: string,
  limit: number,
  offset: number,
  options: ItemTxnOptions = {},
): SqlQuery {
  const status = sql`CASE WHEN i.status = 'cancelled' OR i.doc_type IN (${raw(sqlCodes(DocTypeSets.trade))})
    THEN ${invoiceStatusSql(filterDay(options))} ELSE '' END`;
  return sql`SELECT r.source, r."key", r.id, i.doc_type, i.number, p.name AS party_name, r.date, r.time, b.name AS branch_name,
      f.name AS from_godown, t.name AS to_godown, COALESCE(r.qty, l.qty) AS qty, l.free_qty, COALESCE(r.unit, l.unit_code) AS unit_code, l.unit_price, ${status} AS status,
      CASE r.source WHEN 'adjustment' THEN (SELECT e.narration FROM journal_entries e WHERE e.source_id = r.id LIMIT 1) END AS reason,
      ${offset} AS window_offset
    FROM (SELECT * FROM (${historySql(companyId, itemId, options)}) r
      ORDER BY ${newestFirst} LIMIT ${limit} OFFSET ${offset}) r
    LEFT JOIN invoice_lines l ON r.source = 'invoice' AND l.id = r."key"
    LEFT JOIN invoices i ON i.id = l.invoice_id
    LEFT JOIN parties p ON p.id = i.party_id
    LEFT JOIN branches b ON b.id = COALESCE(r.branch_id, i.branch_id)
    LEFT JOIN branches f ON f.id = r.from_id
    LEFT JOIN branches t ON t.id = r.to_id
    ORDER BY ${newestFirst}`;
}

function mapRow(row: Row): ItemTxnRow {
  return {
    key: text(row, 'key'),
    source: text(row, 'source') as ItemTxnRow['source'],
    id: text(row, 'id'),
    docType: text(row, 'doc_type'),
    number: text(row, 'number'),
    partyName: str(row, 'party_name'),
    date: text(row, 'date').slice(0, 10),
    time: text(row, 'time').slice(0, 5),
    branchName: str(row, 'branch_name'),
    fromGodown: str(row, 'from_godown'),
    toGodown: str(row, 'to_godown'),
    qty: Rounding.round(num(row, 'qty'), Rounding.line),
    freeQty: dec(row, 'free_qty'),
    unitCode: str(row, 'unit_code'),
    unitPrice: dec(row, 'unit_price'),
    status: text(row, 'status'),
    reason: text(row, 'reason') === UNEXPLAINED ? '' : text(row, 'reason'),
  };
}

const mapRows = (rows: readonly Row[]): ItemTxnRow[] => rows.map(mapRow);

const mapWindow = (rows: readonly Row[]): RowWindow<ItemTxnRow> => mapRowWindow(rows, mapRow);

/** The history of one item, the latest first: documents, opening stock, adjustments and transfers. */
export const ItemTransactions = { countQuery, windowQuery, mapCount: mapRowCount, mapRows, mapWindow } as const;
