import { type InvoiceListFilter, invoiceConditions } from '../documents/invoiceFilter';
import { type PaymentListFilter, paymentConditions } from '../payments/paymentList';
import type { Row } from '../store/database';
import { text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/**
 * Ids and numbers of all matching documents, the newest first. There is no limit: a search for bill 42 also finds 142
 * and 420, and a limit could cut off bill 42.
 */
export function invoiceNumbersQuery(filter: InvoiceListFilter): SqlQuery {
  return sql`SELECT i.id, i.number FROM invoices i WHERE ${invoiceConditions(filter)}
    ORDER BY i.doc_date DESC, i.created_at DESC`;
}

export function paymentNumbersQuery(filter: PaymentListFilter): SqlQuery {
  return sql`SELECT p.id, p.number FROM payments p WHERE ${paymentConditions(filter)}
    ORDER BY p.pay_date DESC, p.number DESC`;
}

export function mapDocNumbers(rows: readonly Row[]): { id: string; number: string }[] {
  return rows.map((row) => ({ id: text(row, 'id'), number: text(row, 'number') }));
}
