import { invoiceSettleSql } from '../documents/settlement';
import type { Row } from '../store/database';
import { minor, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql } from '../store/sql';
import { billReceiptsQuery } from './allocations';
import type { PaymentKind } from './payment';
import { paymentUnusedSql } from './unused';

/** The discount of a payment. It settles bills like money, but nobody paid it. */
export interface PaymentDiscount {
  readonly number: string;
  readonly discountMinor: bigint;
}

/** The discounts of the payments that settle a bill, for the form of the bill's return. */
export interface BillDiscounts {
  readonly discounts: readonly PaymentDiscount[];
  /** The discounts, as far as they settle this bill. */
  readonly onBillMinor: bigint;
  /** What the other returns of the bills that these payments settle have not paid back. */
  readonly openReturnsMinor: bigint;
}

/** `returnId` is the return that is being edited, or null for a new one. */
export const billDiscountsQuery = (billId: string, returnId: string | null): SqlQuery => sql`
  WITH discounted AS MATERIALIZED (
    SELECT * FROM (${billReceiptsQuery(billId)}) WHERE discount_minor > 0)
  SELECT number, discount_minor, MIN(discount_minor, amount_minor) AS on_bill_minor, 0 AS open_minor FROM discounted
  UNION ALL SELECT '', 0, 0, ${raw(invoiceSettleSql.balance)} FROM invoices i
    WHERE i.ref_invoice_id IN (SELECT a.invoice_id FROM payment_allocations a
        WHERE a.payment_id IN (SELECT id FROM discounted) AND a.deleted_at IS NULL)
      AND i.id IS NOT ${returnId} AND i.status = 'finalized' AND i.deleted_at IS NULL`;

export const mapDiscounts = (rows: readonly Row[]): PaymentDiscount[] =>
  rows.flatMap((row) => {
    const discountMinor = minor(row, 'discount_minor');
    return discountMinor > 0n ? [{ number: text(row, 'number'), discountMinor }] : [];
  });

export function mapBillDiscounts(rows: readonly Row[]): BillDiscounts {
  const sumOf = (column: string) => rows.reduce((sum, row) => sum + minor(row, column), 0n);
  return { discounts: mapDiscounts(rows), onBillMinor: sumOf('on_bill_minor'), openReturnsMinor: sumOf('open_minor') };
}

/**
 * Payments with a discount that may be part of the party's credit: they are not fully linked to bills, or they settle a
 * bill with a return that was not fully paid back.
 */
export const discountsInCreditQuery = (partyId: string, kind: PaymentKind): SqlQuery => sql`
  SELECT p.number, p.discount_minor FROM payments p
  WHERE p.party_id = ${partyId} AND p.kind = ${kind} AND p.discount_minor > 0 AND p.status = 'finalized'
    AND p.deleted_at IS NULL
    AND (${raw(paymentUnusedSql)} > 0 OR EXISTS (
      SELECT 1 FROM payment_allocations a JOIN invoices i ON i.ref_invoice_id = a.invoice_id
      WHERE a.payment_id = p.id AND a.deleted_at IS NULL AND i.status = 'finalized' AND i.deleted_at IS NULL
        AND ${raw(invoiceSettleSql.balance)} > 0))
  ORDER BY p.pay_date, p.number`;
