import { type SqlQuery, sql } from '../store/sql';

/** SQL for a payment's unused part, which is not linked to any bill. Reads the payment as `p`. */
export const paymentUnusedSql = `CASE WHEN p.status = 'cancelled' THEN 0
  ELSE MAX(COALESCE(p.amount_minor, 0) + COALESCE(p.discount_minor, 0) - COALESCE((SELECT SUM(a.amount_minor)
    FROM payment_allocations a WHERE a.payment_id = p.id AND a.deleted_at IS NULL), 0), 0) END`;

/**
 * SQL for the unused part of a finalized payment at the end of a day. A link to a later bill, for instance, does not
 * count as used.
 */
export const unusedOnDaySql = (day: string): SqlQuery =>
  sql`COALESCE(p.amount_minor, 0) + COALESCE(p.discount_minor, 0) - COALESCE((SELECT SUM(a.amount_minor)
    FROM payment_allocations a JOIN invoices o ON o.id = a.invoice_id WHERE a.payment_id = p.id AND a.deleted_at IS NULL
      AND o.doc_date <= ${day} AND o.status <> 'cancelled' AND o.deleted_at IS NULL), 0)`;
