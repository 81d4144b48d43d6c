import { invoiceSettleSql, openWithoutSql } from '../documents/settlement';
import { paymentKinds } from '../finalizer/kinds';
import { parseReceivedSplit } from '../finalizer/payments/splits';
import type { StoredSplitRow } from '../finalizer/records';
import type { Row } from '../store/database';
import { minor, str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlList } from '../store/sql';
import type { PaymentKind } from './payment';
import { paymentUnusedSql } from './unused';

/** A payment's link to a bill. */
export interface PaymentLinkRow {
  readonly id: string;
  readonly invoiceId: string;
  readonly amountMinor: bigint;
  readonly number: string;
  readonly docDate: string;
  readonly grandTotalMinor: bigint;
  readonly billState: 'finalized' | 'cancelled' | 'deleted';
  readonly balanceMinor: bigint;
}

/** A bill that a payment can be linked to. */
export interface OpenBillRow {
  readonly invoiceId: string;
  readonly docType: string;
  readonly number: string;
  readonly docDate: string;
  readonly dueDate: string | null;
  readonly grandTotalMinor: bigint;
  /** The open amount as if this payment were not linked to the bill. */
  readonly openMinor: bigint;
  readonly linkedHereMinor: bigint;
}

/** A bill's link to a payment, with details of the payment. */
export interface BillReceiptRow {
  readonly paymentId: string;
  readonly number: string;
  readonly payDate: string;
  /** The payment's mode. The first one if the payment was made in several modes. */
  readonly mode: string;
  readonly reference: string;
  readonly rows: readonly StoredSplitRow[];
  /** The payment's full amount, without its discount. Both are used to settle bills. */
  readonly paidMinor: bigint;
  readonly discountMinor: bigint;
  /** The part of amount and discount that is linked to this bill. */
  readonly amountMinor: bigint;
}

export function linksQuery(paymentId: string): SqlQuery {
  return sql`SELECT l.id, l.invoice_id, l.amount_minor, i.number, i.doc_date, i.grand_total_minor, i.status, i.deleted_at,
      ${raw(invoiceSettleSql.balance)} AS balance_minor
    FROM payment_allocations l JOIN invoices i ON i.id = l.invoice_id
    WHERE l.payment_id = ${paymentId} AND l.deleted_at IS NULL ORDER BY i.doc_date, i.number`;
}

/**
 * Common table expression `own` with the links of one payment, needed by `linkedHere`. `paymentId` is null for a new
 * payment.
 */
export const ownLinks = (paymentId: string | null): SqlQuery =>
  sql`own AS MATERIALIZED (SELECT invoice_id, amount_minor FROM payment_allocations
    WHERE payment_id = ${paymentId ?? ''} AND deleted_at IS NULL)`;

/** SQL for the amount that the payment in `ownLinks` has linked to document `i`. */
export const linkedHere = 'COALESCE((SELECT SUM(o.amount_minor) FROM own o WHERE o.invoice_id = i.id), 0)';

/** Reads the bills of a party that a payment can settle. `paymentId` is null for a new payment. */
export function openBillsQuery(
  companyId: string,
  partyId: string,
  paymentId: string | null,
  kind: PaymentKind,
  firmId: string,
): SqlQuery {
  // The plus sign stops SQLite from using the index on firms, which would read all bills of the firm.
  return sql`WITH ${ownLinks(paymentId)},
    bill AS MATERIALIZED (
      SELECT i.id, i.doc_type, i.number, i.doc_date, i.due_date, i.grand_total_minor,
        ${raw(openWithoutSql(linkedHere))} AS open_minor, ${raw(linkedHere)} AS linked_here
      FROM invoices i
      WHERE i.party_id = ${partyId} AND i.company_id = ${companyId} AND +i.firm_id = ${firmId}
        AND i.doc_type IN (${sqlList(paymentKinds[kind].billTypes)})
        AND COALESCE(i.payment_mode, 'credit') = 'credit' AND i.status = 'finalized' AND i.deleted_at IS NULL)
    SELECT * FROM bill WHERE open_minor > 0 OR linked_here > 0 ORDER BY doc_date, number, id`;
}

export function billReceiptsQuery(invoiceId: string): SqlQuery {
  return sql`SELECT p.id, p.number, p.pay_date, p.mode, p.reference, p.amount_split, p.amount_minor AS paid_minor,
      p.discount_minor, a.amount_minor
    FROM payment_allocations a JOIN payments p ON p.id = a.payment_id
    WHERE a.invoice_id = ${invoiceId} AND a.deleted_at IS NULL AND p.deleted_at IS NULL AND p.status = 'finalized'
    ORDER BY p.pay_date, p.number`;
}

/** The party's advances, i.e. money that is not linked to a bill. Includes all firms if `firmId` is null. */
export function unusedByPartyQuery(partyId: string, kind: PaymentKind = 'in', firmId: string | null = null): SqlQuery {
  return sql`SELECT COALESCE(SUM(${raw(paymentUnusedSql)}), 0) AS unused_minor FROM payments p
    WHERE p.party_id = ${partyId} AND p.kind = ${kind} AND p.status = 'finalized' AND p.deleted_at IS NULL
      ${firmId === null ? raw('') : sql`AND p.firm_id = ${firmId}`}`;
}

export function mapLinks(rows: readonly Row[]): PaymentLinkRow[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    invoiceId: text(row, 'invoice_id'),
    amountMinor: minor(row, 'amount_minor'),
    number: text(row, 'number'),
    docDate: text(row, 'doc_date'),
    grandTotalMinor: minor(row, 'grand_total_minor'),
    billState: billState(row),
    balanceMinor: minor(row, 'balance_minor'),
  }));
}

function billState(row: Row): PaymentLinkRow['billState'] {
  if (str(row, 'deleted_at') !== null) return 'deleted';
  return row.status === 'cancelled' ? 'cancelled' : 'finalized';
}

export function mapOpenBills(rows: readonly Row[]): OpenBillRow[] {
  return rows.map((row) => ({
    invoiceId: text(row, 'id'),
    docType: text(row, 'doc_type'),
    number: text(row, 'number'),
    docDate: text(row, 'doc_date'),
    dueDate: str(row, 'due_date'),
    grandTotalMinor: minor(row, 'grand_total_minor'),
    openMinor: minor(row, 'open_minor'),
    linkedHereMinor: minor(row, 'linked_here'),
  }));
}

export function mapBillReceipts(rows: readonly Row[]): BillReceiptRow[] {
  return rows.map((row) => ({
    paymentId: text(row, 'id'),
    number: text(row, 'number'),
    payDate: text(row, 'pay_date'),
    mode: str(row, 'mode') ?? 'cash',
    reference: text(row, 'reference'),
    rows: parseReceivedSplit(str(row, 'amount_split')),
    paidMinor: minor(row, 'paid_minor'),
    discountMinor: minor(row, 'discount_minor'),
    amountMinor: minor(row, 'amount_minor'),
  }));
}

export function mapUnused([row = {}]: readonly Row[]): bigint {
  return minor(row, 'unused_minor');
}
