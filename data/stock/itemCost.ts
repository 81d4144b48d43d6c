import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { registrationOf } from '@/domain/gst/gstTerms';
import { itcClaimable } from '@/domain/gst/inputTaxCredit';
import { Pricing } from '@/domain/gst/pricing';
import { type Decimal, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { FifoEvent } from '@/domain/stock/fifo';
import { claimedTax } from '../ledger/claimedTax';
import type { Row } from '../store/database';
import { indiaTime } from '../store/indiaTime';
import { bool, int, minor, num, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes, sqlList } from '../store/sql';

/** A stock movement of an item, with its date. */
export interface GodownMove {
  readonly branchId: string;
  /** YYYY-MM-DD. */
  readonly date: string;
  readonly qty: Decimal;
}

/** Data to calculate the value of one item's stock. */
export interface ItemCostData {
  readonly events: readonly FifoEvent[];
  /**
   * The cost per unit that is assumed if the real cost is unknown, e.g. for goods that were sold before any were
   * received. Calculated from the item's purchase price.
   */
  readonly fallback: Decimal;
  readonly moves: readonly GodownMove[];
}

/**
 * Types of document whose tax can be part of the cost of goods. `Fifo` compares the price of goods on a debit note with
 * the prices on their purchase, so both must include the tax.
 */
const purchaseTypes: readonly string[] = ['purchase', 'debit_note'];

/**
 * Reads document lines, stock movements and the item in one query, so that a screen never shows old lines with new
 * movements. The plus signs make SQLite look up journal lines by their entry, not by their account.
 */
function queryOf(companyId: string, itemCondition: SqlQuery): SqlQuery {
  const gstOn = sql`(SELECT value FROM company_settings WHERE company_id = ${companyId} AND key = 'tax.gst_enabled'
      ORDER BY hlc DESC, updated_at DESC LIMIT 1) IS NOT 'false'`;
  const mainFirm = sql`(SELECT gstin, gst_registration FROM firms WHERE company_id = ${companyId} AND is_default = 1
      ORDER BY created_at, id LIMIT 1)`;
  return sql`SELECT 'line' AS row_kind, l.item_id, l.id, i.id AS doc_id, i.ref_invoice_id AS ref_doc_id, i.doc_type AS kind, i.branch_id,
      i.doc_date AS date, COALESCE(i.doc_time, '') AS time, i.created_at AS at, l.line_no, l.base_qty AS qty,
      l.base_free_qty AS free_qty, l.taxable, l.cgst, l.sgst, l.igst, l.cess, l.itc,
      CASE WHEN i.doc_type IN (${sqlList(purchaseTypes)}) THEN ${claimedTax(raw('i.id'))} END AS value_minor,
      NULL AS purchase_price, NULL AS purchase_price_inclusive, NULL AS gst_rate, NULL AS opening_qty, NULL AS opening_price,
      NULL AS gstin, NULL AS gst_registration
    FROM invoice_lines l JOIN invoices i ON i.id = l.invoice_id
    WHERE i.company_id = ${companyId} AND l.item_id ${itemCondition} AND l.deleted_at IS NULL AND l.kind IS NOT 'charge'
      AND i.deleted_at IS NULL
      AND i.status = 'finalized' AND i.doc_type IN (${raw(sqlCodes(DocTypeSets.trade))})
    UNION ALL
    SELECT 'move', m.item_id, m.source_id, NULL, NULL, m.source_type, m.branch_id, i.doc_date, NULL, m.moved_at, NULL, m.qty_delta,
      NULL, NULL, NULL, NULL, NULL, NULL, NULL,
      CASE m.source_type WHEN 'adjustment' THEN (SELECT SUM(j.debit_minor - j.credit_minor)
        FROM journal_entries e CROSS JOIN journal_lines j ON j.entry_id = e.id
        WHERE e.source_id = m.source_id AND +j.company_id = ${companyId} AND +j.account_code = 'INVENTORY') END,
      NULL, NULL, NULL, NULL, NULL, NULL, NULL
    FROM stock_movements m
    LEFT JOIN invoices i ON i.id = m.source_id AND m.source_type IN ('invoice', 'reversal')
    WHERE m.company_id = ${companyId} AND m.item_id ${itemCondition}
    UNION ALL
    SELECT 'item', id, id, NULL, NULL, kind, NULL, opening_as_of, NULL, created_at, NULL, NULL,
      NULL, NULL, NULL, NULL, NULL, cess_rate, NULL, NULL,
      purchase_price, purchase_price_inclusive = 1 AND ${gstOn}, gst_rate, opening_qty, opening_price,
      firm.gstin, firm.gst_registration
    FROM items LEFT JOIN ${mainFirm} firm WHERE company_id = ${companyId} AND id ${itemCondition}`;
}

const query = (companyId: string, itemId: string) => queryOf(companyId, sql`= ${itemId}`);

/**
 * Like `query`, but for several items. `map` takes the rows of one item at a time, so group them by `item_id` first.
 */
const manyQuery = (companyId: string, itemIds: readonly string[]) => queryOf(companyId, sql`IN (${sqlList(itemIds)})`);

/** Time on the document, or else the time at which it was saved. */
function timeOf(row: Row): string {
  const time = text(row, 'time');
  if (time.length === 5) return `${time}:00`;
  return time.length === 8 ? time : indiaTime(text(row, 'at')).time;
}

function lineEvent(row: Row, itemId: string): FifoEvent {
  // On purchases and debit notes, tax is part of the cost, unless the firm claimed it as input tax credit. For these
  // documents, `value_minor` is the credit that was posted.
  const claimed = minor(row, 'value_minor') !== 0n;
  const bearsTax = purchaseTypes.includes(text(row, 'kind')) && (!claimed || text(row, 'itc').startsWith('ineligible'));
  const tax = bearsTax ? sum(['cgst', 'sgst', 'igst', 'cess'].map((column) => num(row, column))) : zero;
  return {
    id: text(row, 'id'),
    docId: text(row, 'doc_id'),
    refDocId: text(row, 'ref_doc_id'),
    kind: text(row, 'kind'),
    itemId,
    date: text(row, 'date'),
    time: timeOf(row),
    seq: indiaTime(text(row, 'at')).seq,
    lineNo: int(row, 'line_no') ?? 0,
    qty: num(row, 'qty').plus(num(row, 'free_qty')),
    freeQty: num(row, 'free_qty'),
    value: num(row, 'taxable').plus(tax),
  };
}

function openingEvent(item: Row): FifoEvent[] {
  const qty = num(item, 'opening_qty');
  if (!qty.gt(0)) return [];
  return [
    {
      id: `opening:${text(item, 'id')}`,
      kind: 'opening',
      itemId: text(item, 'id'),
      date: text(item, 'date').slice(0, 10) || indiaTime(text(item, 'at')).date,
      seq: 0,
      qty,
      value: Rounding.round(qty.times(num(item, 'opening_price')), Rounding.minor),
    },
  ];
}

/** Combines all movements of an adjustment into one event. */
function adjustmentEvents(moves: readonly Row[], itemId: string): FifoEvent[] {
  const adjustments = new Map<string, Row[]>();
  for (const row of moves.filter((move) => move.kind === 'adjustment')) {
    const id = text(row, 'id');
    adjustments.set(id, [...(adjustments.get(id) ?? []), row]);
  }
  return [...adjustments]
    .map(([id, rows]) => ({
      id: `adjustment:${id}:${itemId}`,
      kind: 'adjustment',
      itemId,
      ...rows.map((row) => indiaTime(text(row, 'at'))).reduce((first, next) => (next.seq < first.seq ? next : first)),
      qty: sum(rows.map((row) => num(row, 'qty'))),
      value: num(rows[0] ?? {}, 'value_minor')
        .abs()
        .div(100),
    }))
    .filter((event) => !event.qty.isZero());
}

/** The purchase price without tax. If the firm cannot claim input tax credit, the price is used as entered. */
function fallbackOf(item: Row): Decimal {
  const price = num(item, 'purchase_price');
  const claimsTax = itcClaimable(registrationOf(text(item, 'gstin'), text(item, 'gst_registration')));
  if (!claimsTax || !bool(item, 'purchase_price_inclusive')) return Rounding.round(price, Rounding.line);
  return Pricing.removeTax(price, num(item, 'gst_rate'), num(item, 'cess'));
}

function map(rows: readonly Row[]): ItemCostData {
  const item = rows.find((row) => row.row_kind === 'item') ?? {};
  const itemId = text(item, 'id');
  const moves = rows.filter((row) => row.row_kind === 'move');
  return {
    events: [
      ...rows.filter((row) => row.row_kind === 'line').map((row) => lineEvent(row, itemId)),
      ...openingEvent(item),
      ...adjustmentEvents(moves, itemId),
    ],
    fallback: fallbackOf(item),
    moves: moves.map((row) => ({
      branchId: text(row, 'branch_id'),
      date: text(row, 'date') || indiaTime(text(row, 'at')).date,
      qty: num(row, 'qty'),
    })),
  };
}

/** Reads the documents, opening stock and adjustments of an item, for `Fifo` to calculate costs. */
export const ItemCost = { query, manyQuery, map } as const;
