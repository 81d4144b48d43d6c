import { parseReceivedSplit } from '../finalizer/payments/splits';
import type { StoredSplitRow } from '../finalizer/records';
import type { Row } from '../store/database';
import { int, minor, str, text } from '../store/rowReaders';
import { partiesNamed, searchAmount, searchPattern } from '../store/search';
import { joinSql, raw, type SqlQuery, sql } from '../store/sql';
import { mapRowWindow, type RowWindow, windowSize } from '../store/window';
import type { PaymentKind } from './payment';
import { paymentUnusedSql } from './unused';

/** Filter and window of a payment list. Empty texts count as absent. */
export interface PaymentListFilter {
  readonly companyId: string;
  /** Absent means "in". */
  readonly kind?: PaymentKind | null;
  /** Only the payment with this id. */
  readonly id?: string | null;
  readonly partyId?: string | null;
  readonly firmId?: string | null;
  /** Payments of which any part was paid in this mode. */
  readonly mode?: string | null;
  /** YYYY-MM-DD. Includes the days of `from` and `to`. */
  readonly from?: string | null;
  readonly to?: string | null;
  readonly search?: string | null;
  readonly limit?: number;
  readonly offset?: number;
}

export interface PaymentListRow {
  readonly id: string;
  readonly number: string;
  /** "finalized" or "cancelled". */
  readonly status: string;
  readonly payDate: string;
  readonly partyId: string | null;
  readonly partyName: string | null;
  readonly mode: string;
  readonly reference: string;
  readonly rows: readonly StoredSplitRow[];
  readonly amountMinor: bigint;
  readonly unusedMinor: bigint;
  readonly syncStatus: string;
}

export interface PaymentTotals {
  readonly count: number;
  readonly receivedMinor: bigint;
  readonly unusedMinor: bigint;
}

export const paymentsFrom = 'FROM payments p LEFT JOIN parties party ON party.id = p.party_id';

/** The WHERE conditions of a payment list. They need no join with `parties`, which keeps counts and totals fast. */
export function paymentConditions(filter: PaymentListFilter): SqlQuery {
  const { companyId, kind, id, partyId, firmId, mode, from, to } = filter;
  const conditions = [
    sql`p.company_id = ${companyId} AND p.kind = ${kind || 'in'} AND p.deleted_at IS NULL AND p.status <> 'draft'`,
    id && sql`p.id = ${id}`,
    partyId && sql`p.party_id = ${partyId}`,
    // The plus sign keeps SQLite from using the index on firms. The `list` index has all columns needed here.
    firmId && sql`+p.firm_id = ${firmId}`,
    // `amount_split` holds compact JSON, so a text search finds the mode.
    mode && sql`(p.mode = ${mode} OR INSTR(p.amount_split, ${`"mode":${JSON.stringify(mode)}`}) > 0)`,
    from && sql`p.pay_date >= ${from}`,
    to && sql`p.pay_date <= ${to}`,
    searchCondition(filter),
  ];
  return joinSql(
    conditions.filter((condition) => typeof condition === 'object' && condition !== null),
    ' AND ',
  );
}

function searchCondition({ companyId, search }: PaymentListFilter): SqlQuery | null {
  const pattern = searchPattern(search);
  if (pattern === null) return null;
  const amount = searchAmount(search);
  return sql`(p.number LIKE ${pattern} OR p.party_id IN (${partiesNamed(companyId, pattern)})
    OR p.reference LIKE ${pattern} OR p.amount_split LIKE ${pattern}
    ${amount === null ? raw('') : sql`OR p.amount_minor = ${amount}`})`;
}

/**
 * Reads one window of the list. The `list` index has the columns for filters and order, so few payments are read in
 * full.
 */
export function paymentsQuery(filter: PaymentListFilter): SqlQuery {
  const { limit = windowSize, offset = 0 } = filter;
  return sql`SELECT p.id, p.number, p.status, p.pay_date, p.party_id, party.name AS party_name, p.mode, p.reference,
      p.amount_split, p.amount_minor, ${raw(paymentUnusedSql)} AS unused_minor, p.sync_status, ${offset} AS window_offset
    ${raw(paymentsFrom)} WHERE ${paymentConditions(filter)}
    ORDER BY p.pay_date DESC, p.number DESC LIMIT ${limit} OFFSET ${offset}`;
}

export function paymentsCountQuery(filter: PaymentListFilter): SqlQuery {
  return sql`SELECT COUNT(*) AS n FROM payments p WHERE ${paymentConditions(filter)}`;
}

export function paymentTotalsQuery(filter: PaymentListFilter): SqlQuery {
  return sql`SELECT COUNT(*) AS n, COALESCE(SUM(p.amount_minor), 0) AS received_minor,
      COALESCE(SUM(${raw(paymentUnusedSql)}), 0) AS unused_minor
    FROM payments p WHERE ${paymentConditions(filter)} AND p.status <> 'cancelled'`;
}

export function mapPaymentListRow(row: Row): PaymentListRow {
  return {
    id: text(row, 'id'),
    number: text(row, 'number'),
    status: text(row, 'status'),
    payDate: text(row, 'pay_date'),
    partyId: str(row, 'party_id'),
    partyName: str(row, 'party_name'),
    mode: str(row, 'mode') ?? 'cash',
    reference: text(row, 'reference'),
    rows: parseReceivedSplit(str(row, 'amount_split')),
    amountMinor: minor(row, 'amount_minor'),
    unusedMinor: minor(row, 'unused_minor'),
    syncStatus: text(row, 'sync_status'),
  };
}

export function mapPaymentWindow(rows: readonly Row[]): RowWindow<PaymentListRow> {
  return mapRowWindow(rows, mapPaymentListRow);
}

export function mapPaymentTotals([row = {}]: readonly Row[]): PaymentTotals {
  return {
    count: int(row, 'n') ?? 0,
    receivedMinor: minor(row, 'received_minor'),
    unusedMinor: minor(row, 'unused_minor'),
  };
}
