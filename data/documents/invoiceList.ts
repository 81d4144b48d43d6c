import { parseReceivedSplit } from '../finalizer/payments/splits';
import type { StoredSplitRow } from '../finalizer/records';
import type { Row } from '../store/database';
import { bool, int, minor, str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql } from '../store/sql';
import { mapRowWindow, type RowWindow, windowSize } from '../store/window';
import { filterDay, type InvoiceListFilter, invoiceConditions, invoicesFrom } from './invoiceFilter';
import { invoiceSettleSql, manyBalancesSql, pastDueSql, takenOnDocumentSql } from './settlement';

export interface InvoiceListRow {
  readonly id: string;
  readonly docType: string;
  readonly number: string;
  /** "finalized" or "cancelled". */
  readonly status: string;
  readonly docDate: string;
  /** HH:MM. Empty if not known. */
  readonly docTime: string;
  readonly dueDate: string | null;
  readonly firmId: string;
  readonly partyId: string | null;
  readonly partyName: string | null;
  /** Name of the buyer on a document without a party. */
  readonly billingName: string | null;
  readonly paymentMode: string;
  readonly grandTotalMinor: bigint;
  readonly receivedMinor: bigint;
  readonly balanceMinor: bigint;
  readonly revision: number;
  readonly syncStatus: string;
  readonly createdAt: string;
  readonly supplierBillNo: string;
  readonly receivedMode: string;
  readonly receivedRows: readonly StoredSplitRow[];
  /** Money received or paid on the document itself, without later payments. 0 if an order's advance was reversed. */
  readonly receivedOnBillMinor: bigint;
  readonly loyaltyValueMinor: bigint;
  /** How many documents were made from this one. */
  readonly linkCount: number;
  /** Whether the document is closed: no further document can be made from it. */
  readonly linkClosed: boolean;
}

export interface InvoiceTotals {
  readonly count: number;
  readonly totalMinor: bigint;
  readonly unpaidMinor: bigint;
  readonly receivedMinor: bigint;
  readonly overdueMinor: bigint;
  readonly loyaltyEarnedC: bigint;
  readonly loyaltyValueMinor: bigint;
  /**
   * Total of the documents that are closed, e.g. because they were billed. No other documents can be made from them.
   */
  readonly convertedMinor: bigint;
}

export interface InvoiceSettlement {
  readonly receivedMinor: bigint;
  readonly balanceMinor: bigint;
  /** Amount paid above what was due. On a cancelled document, the payments that are still linked to it. */
  readonly overMinor: bigint;
}

const { received, balance, over } = invoiceSettleSql;

const orders = {
  date: 'i.doc_date DESC, i.created_at DESC',
  number: 'i.number COLLATE NOCASE',
  amount: 'i.grand_total_minor DESC, i.doc_date DESC',
} as const;

export function invoicesQuery(filter: InvoiceListFilter): SqlQuery {
  const { limit = windowSize, offset = 0 } = filter;
  const order = raw(orders[filter.sort ?? 'date'] ?? orders.date);
  const window = sql`${invoiceConditions(filter)} ORDER BY ${order} LIMIT ${limit} OFFSET ${offset}`;
  // To sort by number or amount, SQLite sorts only the ids first. It would otherwise calculate the balance of every
  // document.
  const rows =
    order.sql === orders.date ? window : sql`i.id IN (SELECT i.id FROM invoices i WHERE ${window}) ORDER BY ${order}`;
  return sql`SELECT i.id, i.doc_type, i.number, i.status, i.doc_date, COALESCE(i.doc_time, '') AS doc_time, i.due_date,
      i.firm_id, i.party_id, p.name AS party_name, i.billing_name, i.payment_mode, i.grand_total_minor,
      ${raw(received)} AS received_minor, ${raw(balance)} AS balance_minor, i.revision, i.sync_status, i.created_at,
      i.supplier_bill_no, i.received_mode, i.received_split, ${raw(takenOnDocumentSql)} AS on_bill_minor,
      COALESCE(i.loyalty_value_minor, 0) AS loyalty_value_minor,
      (SELECT COUNT(*) FROM document_links l WHERE l.source_id = i.id) AS link_count,
      COALESCE((SELECT MAX(l.closes) FROM document_links l WHERE l.source_id = i.id), 0) AS link_closed,
      ${offset} AS window_offset
    ${raw(invoicesFrom)} WHERE ${rows}`;
}

export function invoicesCountQuery(filter: InvoiceListFilter): SqlQuery {
  return sql`SELECT COUNT(*) AS n FROM invoices i WHERE ${invoiceConditions(filter)}`;
}

/** Totals of the list without cancelled documents. The list's status and column filters are ignored. */
export function invoiceTotalsQuery(filter: InvoiceListFilter): SqlQuery {
  const whole = { ...filter, status: null, columns: {} };
  // LIMIT -1 does not limit the rows. It keeps SQLite from merging both SELECTs, which would calculate each balance
  // twice.
  return sql`SELECT COUNT(*) AS n, COALESCE(SUM(total), 0) AS total_minor, COALESCE(SUM(balance), 0) AS unpaid_minor,
      COALESCE(SUM(CASE WHEN past_due THEN balance END), 0) AS overdue_minor,
      COALESCE(SUM(loyalty_value), 0) AS loyalty_value_minor, COALESCE(SUM(earned), 0) AS loyalty_earned_c,
      COALESCE(SUM(CASE WHEN converted THEN total END), 0) AS converted_minor
    FROM (SELECT i.grand_total_minor AS total, i.loyalty_value_minor AS loyalty_value,
        ${raw(manyBalancesSql)} AS balance, ${pastDueSql(filterDay(filter))} AS past_due,
        (SELECT SUM(g.points_c) FROM loyalty_ledger g
          WHERE g.invoice_id = i.id AND g.kind = 'earn' AND g.deleted_at IS NULL) AS earned,
        i.id IN (SELECT source_id FROM document_links WHERE closes = 1) AS converted
      FROM invoices i WHERE ${invoiceConditions(whole)} AND i.status <> 'cancelled' LIMIT -1)`;
}

export function settlementQuery(id: string): SqlQuery {
  return sql`SELECT ${raw(received)} AS received, ${raw(balance)} AS balance, ${raw(over)} AS over
    FROM invoices i WHERE i.id = ${id}`;
}

/** How many documents of one type are open for a party, and their total balance. */
export function partyOpenQuery(companyId: string, partyId: string, docType: string): SqlQuery {
  return sql`SELECT COUNT(*) AS n, COALESCE(SUM(balance), 0) AS unpaid_minor
    FROM (SELECT ${raw(balance)} AS balance FROM invoices i
      WHERE i.party_id = ${partyId} AND i.company_id = ${companyId} AND i.doc_type = ${docType}
        AND i.deleted_at IS NULL AND i.status = 'finalized' LIMIT -1)
    WHERE balance > 0`;
}

export function mapInvoiceListRow(row: Row): InvoiceListRow {
  return {
    id: text(row, 'id'),
    docType: text(row, 'doc_type'),
    number: text(row, 'number'),
    status: text(row, 'status'),
    docDate: text(row, 'doc_date'),
    docTime: text(row, 'doc_time').slice(0, 5),
    dueDate: str(row, 'due_date'),
    firmId: text(row, 'firm_id'),
    partyId: str(row, 'party_id'),
    partyName: str(row, 'party_name'),
    billingName: str(row, 'billing_name'),
    paymentMode: str(row, 'payment_mode') ?? 'credit',
    grandTotalMinor: minor(row, 'grand_total_minor'),
    receivedMinor: minor(row, 'received_minor'),
    balanceMinor: minor(row, 'balance_minor'),
    revision: int(row, 'revision') ?? 1,
    syncStatus: text(row, 'sync_status'),
    createdAt: text(row, 'created_at'),
    supplierBillNo: text(row, 'supplier_bill_no'),
    receivedMode: str(row, 'received_mode') ?? 'cash',
    receivedRows: parseReceivedSplit(str(row, 'received_split')),
    receivedOnBillMinor: minor(row, 'on_bill_minor'),
    loyaltyValueMinor: minor(row, 'loyalty_value_minor'),
    linkCount: int(row, 'link_count') ?? 0,
    linkClosed: bool(row, 'link_closed'),
  };
}

export function mapInvoiceWindow(rows: readonly Row[]): RowWindow<InvoiceListRow> {
  return mapRowWindow(rows, mapInvoiceListRow);
}

export function mapInvoiceTotals([row = {}]: readonly Row[]): InvoiceTotals {
  const totalMinor = minor(row, 'total_minor');
  const unpaidMinor = minor(row, 'unpaid_minor');
  return {
    count: int(row, 'n') ?? 0,
    totalMinor,
    unpaidMinor,
    receivedMinor: totalMinor - unpaidMinor,
    overdueMinor: minor(row, 'overdue_minor'),
    loyaltyEarnedC: minor(row, 'loyalty_earned_c'),
    loyaltyValueMinor: minor(row, 'loyalty_value_minor'),
    convertedMinor: minor(row, 'converted_minor'),
  };
}

export function mapSettlement([row = {}]: readonly Row[]): InvoiceSettlement {
  return {
    receivedMinor: minor(row, 'received'),
    balanceMinor: minor(row, 'balance'),
    overMinor: minor(row, 'over'),
  };
}
