import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { raw, type SqlQuery, sql, sqlCodes } from '../store/sql';

// SQL expressions for the paid and open amounts of a document, which is `i` in the query. These amounts are not stored.
// They are calculated from the money received or paid on the document, its linked payments and its set-offs against
// other bills.

const ifAny = (sum: string) => `COALESCE((${sum}), 0)`;

const allocated = ifAny(
  'SELECT SUM(a.amount_minor) FROM payment_allocations a WHERE a.invoice_id = i.id AND a.deleted_at IS NULL',
);

// Two subqueries, since each can use an index. A single one with OR takes three times as long.
const billLinked = `(${ifAny(
  'SELECT SUM(l.amount_minor) FROM bill_links l WHERE l.receivable_invoice_id = i.id AND l.deleted_at IS NULL',
)} + ${ifAny(
  'SELECT SUM(l.amount_minor) FROM bill_links l WHERE l.payable_invoice_id = i.id AND l.deleted_at IS NULL',
)})`;

/** Total of the document, less the part that was paid with loyalty points. */
const net = '(COALESCE(i.grand_total_minor, 0) - COALESCE(i.loyalty_value_minor, 0))';
const onBill = 'COALESCE(i.received_minor, 0)';
const settled = `(${onBill} + ${allocated} + ${billLinked})`;

const isOrder = `i.doc_type IN (${sqlCodes(DocTypeSets.orders)})`;
/** An order that a bill has closed. It has no balance, since the rest is due on the bill. */
const completed = `${isOrder} AND EXISTS (SELECT 1 FROM document_links l WHERE l.source_id = i.id AND l.closes = 1)`;

/** Whether an order's advance was reversed because a bill that was made from the order was cancelled or deleted. */
export const advanceGoneSql = `(${isOrder} AND EXISTS (
  SELECT 1 FROM document_links l JOIN invoices b ON b.id = l.bill_id
  WHERE l.source_id = i.id AND (b.status <> 'finalized' OR b.deleted_at IS NOT NULL)))`;

/** Money received or paid on the document itself. For an order, this is its advance, or 0 if that was reversed. */
export const takenOnDocumentSql = `CASE WHEN ${onBill} > 0 AND ${advanceGoneSql} THEN 0 ELSE ${onBill} END`;

const cancelled = "i.status = 'cancelled'";
/** Cash and bank documents are paid in full when they are saved. They never have a balance. */
const paidAtOnce = "COALESCE(i.payment_mode, 'credit') <> 'credit'";

/**
 * SQL for the balance of a document. First checks whether the document was paid in full when it was saved. If so, no
 * payments need to be searched.
 */
const balanceOf = (settledMinor: string) =>
  `CASE WHEN ${cancelled} OR ${paidAtOnce} OR ${onBill} >= ${net} OR (${completed}) THEN 0 ELSE MAX(${net} - ${settledMinor}, 0) END`;

export const invoiceSettleSql = {
  received: `CASE WHEN ${cancelled} THEN 0 WHEN ${paidAtOnce} THEN ${net} WHEN ${isOrder} THEN ${takenOnDocumentSql}
    ELSE MIN(${settled}, ${net}) END`,
  balance: balanceOf(settled),
  /** Amount paid above what was due. On a cancelled document, the payments that are still linked to it. */
  over: `CASE WHEN ${cancelled} THEN ${allocated} WHEN ${paidAtOnce} THEN 0 ELSE MAX(${settled} - ${net}, 0) END`,
  billLinked,
} as const;

/** Like `balance`, but faster for thousands of documents: adds up set-offs only for the few documents that have any. */
export const manyBalancesSql = balanceOf(`(${onBill} + ${allocated} + CASE WHEN i.id IN (
  SELECT receivable_invoice_id FROM bill_links UNION ALL SELECT payable_invoice_id FROM bill_links)
  THEN ${billLinked} ELSE 0 END)`);

/**
 * SQL for the open amount of a credit bill as if `ownAmount` were still unpaid. `ownAmount` is the SQL for the amount
 * that the payment being edited has linked to the bill.
 */
export const openWithoutSql = (ownAmount: string) => `MAX(${net} - ${settled} + ${ownAmount}, 0)`;

/**
 * Open amount of a finalized document at the end of a day. Only payments and set-off bills with a date up to that day
 * count. Below 0 if the document was overpaid.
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

/** A document that is due today is not overdue. */
export function pastDueSql(today: string): SqlQuery {
  return sql`(i.due_date > '' AND i.due_date < ${today})`;
}

/** SQL for a document's status: "cancelled", "paid", "overdue", "partial" or "unpaid". */
export function invoiceStatusSql(today: string): SqlQuery {
  return sql`CASE WHEN ${raw(cancelled)} THEN 'cancelled' WHEN ${raw(invoiceSettleSql.balance)} <= 0 THEN 'paid'
    WHEN ${pastDueSql(today)} THEN 'overdue' WHEN ${raw(invoiceSettleSql.received)} > 0 THEN 'partial' ELSE 'unpaid' END`;
}
