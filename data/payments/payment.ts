/*
 * Loads a single payment by its id and turns the database row into a typed record. The query
 * leaves out deleted payments, and the mapper for its result then returns null instead of a
 * record. `PaymentKind` is also used by the queries for bills and balances, which select payments
 * by direction.
 */
import { parseReceivedSplit } from '../finalizer/payments/splits';
import type { StoredSplitRow } from '../finalizer/records';
import { mapMeta, type RowMeta } from '../store/clock';
import type { Row } from '../store/database';
import { int, minor, str, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** "in" for money received, "out" for money paid. */
export type PaymentKind = 'in' | 'out';

export interface Payment extends RowMeta {
  readonly kind: PaymentKind;
  readonly branchId: string;
  readonly firmId: string;
  /**
   * Kept as stored. The queries that add up payments count only 'finalized'.
   */
  readonly status: string;
  readonly number: string;
  readonly fy: string;
  readonly payDate: string;
  readonly partyId: string | null;
  /**
   * Falls back to 'cash' if none is stored.
   */
  readonly mode: string;
  readonly bankAccountId: string | null;
  /**
   * Without the discount: an amount of 90,000 with a discount of 1,000 can settle bills of 91,000.
   */
  readonly amountMinor: bigint;
  /** The payment's discount. It is used to settle bills in addition to the amount. */
  readonly discountMinor: bigint;
  /**
   * Parsed from the column `amount_split`.
   */
  readonly rows: readonly StoredSplitRow[];
  readonly reference: string;
  readonly notes: string;
  readonly cancelReason: string | null;
  readonly cancelledAt: string | null;
  readonly createdBy: string | null;
  readonly revision: number;
  readonly amendedAt: string | null;
  readonly printedAt: string | null;
  readonly printCount: number;
}

/**
 * Does not filter by status, so a cancelled payment is still found.
 */
export function paymentQuery(id: string): SqlQuery {
  return sql`SELECT * FROM payments WHERE id = ${id} AND deleted_at IS NULL`;
}

/**
 * Needs a row with all columns of the table. Any kind other than 'out' is read as 'in', a missing
 * revision as 1 and a missing print count as 0.
 */
export function mapPayment(row: Row): Payment {
  return {
    ...mapMeta(row),
    kind: row.kind === 'out' ? 'out' : 'in',
    branchId: text(row, 'branch_id'),
    firmId: text(row, 'firm_id'),
    status: text(row, 'status'),
    number: text(row, 'number'),
    fy: text(row, 'fy'),
    payDate: text(row, 'pay_date'),
    partyId: str(row, 'party_id'),
    mode: str(row, 'mode') ?? 'cash',
    bankAccountId: str(row, 'bank_account_id'),
    amountMinor: minor(row, 'amount_minor'),
    discountMinor: minor(row, 'discount_minor'),
    rows: parseReceivedSplit(str(row, 'amount_split')),
    reference: text(row, 'reference'),
    notes: text(row, 'notes'),
    cancelReason: str(row, 'cancel_reason'),
    cancelledAt: str(row, 'cancelled_at'),
    createdBy: str(row, 'created_by'),
    revision: int(row, 'revision') ?? 1,
    amendedAt: str(row, 'amended_at'),
    printedAt: str(row, 'printed_at'),
    printCount: int(row, 'print_count') ?? 0,
  };
}

export function mapPaymentOrNull([row]: readonly Row[]): Payment | null {
  return row ? mapPayment(row) : null;
}
