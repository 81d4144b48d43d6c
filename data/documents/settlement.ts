import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { raw, type SqlQuery, sql, sqlCodes } from '../store/sql';

// What of a document is paid, set off and still open. Nothing of it is stored: it follows from the money taken on the
// document, the live allocations of payments and the live links to other bills. Every expression reads the document as `i`.

const ifAny = (sum: string) => `COALESCE((${sum}), 0)`;

const allocated = ifAny(
  'SELECT SUM(a.amount_minor) FROM payment_allocations a WHERE a.invoice_id = i.id AND a.deleted_at IS NULL',
);

// One look into each index. Asking for either side at once costs three times as much.
const billLinked = `(${ifAny(
  'SELECT SUM(l.amount_minor) FROM bill_links l WHERE l.receivable_invoice_id = i.id AND l.deleted_at IS NULL',
)} + ${ifAny(
  'SELECT SUM(l.amount_minor) FROM bill_links l WHERE l.payable_invoice_id = i.id AND l.deleted_at IS NULL',
)})`;

/** The part of the total that is not paid in loyalty points. */
const net = '(COALESCE(i.grand_total_minor, 0) - COALESCE(i.loyalty_value_minor, 0))';
const onBill = 'COALESCE(i.received_minor, 0)';
const settled = `(${onBill} + ${allocated} + ${billLinked})`;

const isOrder = `i.doc_type IN (${sqlCodes(DocTypeSets.orders)})`;
/** Its bill asks for the money now. */
const completed = `${isOrder} AND EXISTS (SELECT 1 FROM document_links l WHERE l.source_id = i.id AND l.closes = 1)`;

/** The advance of an order leaves the books together with the bill that has used it. */
export const advanceGoneSql = `(${isOrder} AND EXISTS (
  SELECT 1 FROM document_links l JOIN invoices b ON b.id = l.bill_id
  WHERE l.source_id = i.id AND (b.status <> 'finalized' OR b.deleted_at IS NOT NULL)))`;

/** Taken with the document itself: of an order, its advance. */
export const takenOnDocumentSql = `CASE WHEN ${onBill} > 0 AND ${advanceGoneSql} THEN 0 ELSE ${onBill} END`;

const cancelled = "i.status = 'cancelled'";
/** Paid in cash or through a bank when it was made: never open, whatever is tied to it. */
const paidAtOnce = "COALESCE(i.payment_mode, 'credit') <> 'credit'";

/** Most shops take the whole amount on the bill itself, and then nothing has to be looked up. */
const balanceOf = (settledMinor: string) =>
  `CASE WHEN ${cancelled} OR ${paidAtOnce} OR ${onBill} >= ${net} OR (${completed}) THEN 0 ELSE MAX(${net} - ${settledMinor}, 0) END`;

export const invoiceSettleSql = {
  received: `CASE WHEN ${cancelled} THEN 0 WHEN ${paidAtOnce} THEN ${net} WHEN ${isOrder} THEN ${takenOnDocumentSql}
    ELSE MIN(${settled}, ${net}) END`,
  balance: balanceOf(settled),
  /** What was paid beyond the total; on a cancelled document, what payments still hold on it. */
  over: `CASE WHEN ${cancelled} THEN ${allocated} WHEN ${paidAtOnce} THEN 0 ELSE MAX(${settled} - ${net}, 0) END`,
  billLinked,
} as const;

/** `balance` for statements that settle thousands of documents. Few are set off: those are listed once. */
export const manyBalancesSql = balanceOf(`(${onBill} + ${allocated} + CASE WHEN i.id IN (
  SELECT receivable_invoice_id FROM bill_links UNION ALL SELECT payable_invoice_id FROM bill_links)
  THEN ${billLinked} ELSE 0 END)`);

/** What a credit bill would still owe without an amount that is allocated to it. */
export const openWithoutSql = (ownAmount: string) => `MAX(${net} - ${settled} + ${ownAmount}, 0)`;

/**
 * What a live document left open at the end of a day, below 0 when more was paid: only payments and bills dated up to that
 * day have settled it.
 */
export function openOnDaySql(day: string): SqlQuery {
  const setOff = (own: string, other: string) => sql`COALESCE((SELECT SUM(l.amount_minor) FROM bill_links l
    JOIN invoices o ON o.id = l.${raw(other)}
    WHERE l.${raw(own)} = i.id AND l.deleted_at IS NULL AND o.doc_date <= ${day}), 0)`;
  return sql`CASE WHEN ${raw(paidAtOnce)} THEN 0 ELSE ${raw(`${net} - ${onBill}`)} END
    - COALESCE((SELECT SUM(a.amount_minor) FROM payment_allocations a JOIN payments o ON o.id = a.payment_id
      WHERE a.invoice_id = i.id AND a.deleted_at IS NULL AND o.pay_date <= ${day}), 0)
    - ${setOff('receivable_invoice_id', 'payable_invoice_id')} - ${setOff('payable_invoice_id', 'receivable_invoice_id')}`;
}

/** A due date of today is not past. */
export function pastDueSql(today: string): SqlQuery {
  return sql`(i.due_date > '' AND i.due_date < ${today})`;
}

/** "cancelled", "paid", "overdue", "partial" or "unpaid". */
export function invoiceStatusSql(today: string): SqlQuery {
  return sql`CASE WHEN ${raw(cancelled)} THEN 'cancelled' WHEN ${raw(invoiceSettleSql.balance)} <= 0 THEN 'paid'
    WHEN ${pastDueSql(today)} THEN 'overdue' WHEN ${raw(invoiceSettleSql.received)} > 0 THEN 'partial' ELSE 'unpaid' END`;
}
