import type { DocType } from '@/domain/documents/documentTypes';
import { splitRowsSql } from '../finalizer/payments/splits';
import { type ColumnFilter, type ColumnFilters, columnFilterSql } from '../store/columnFilter';
import { nowIso } from '../store/nowIso';
import { partiesNamed, searchAmount, searchPattern } from '../store/search';
import { joinSql, raw, type SqlQuery, sql, sqlList } from '../store/sql';
import { invoiceSettleSql, invoiceStatusSql, pastDueSql } from './settlement';

/** Choices of the status filter in document lists. */
export const invoiceListStatuses = [
  'unpaid',
  'partial',
  'paid',
  'cancelled',
  'overdue',
  'overdue_30',
  'overdue_60',
  'overdue_90',
] as const;

/** Selects documents of one type for a list. Absent and empty fields do not filter. */
export interface InvoiceListFilter {
  readonly companyId: string;
  readonly docType: DocType;
  readonly id?: string | null;
  readonly expenseAccountCode?: string | null;
  /** Only documents with a line for this expense item. */
  readonly expenseItemId?: string | null;
  readonly branchId?: string | null;
  readonly firmId?: string | null;
  readonly partyId?: string | null;
  /** YYYY-MM-DD. `from` and `to` are both included. */
  readonly from?: string | null;
  readonly to?: string | null;
  readonly search?: string | null;
  /**
   * Set if the user may not see amounts. The search then ignores totals and payments, since trying amounts would reveal
   * them.
   */
  readonly hidesCosts?: boolean;
  /** Date that due dates are compared with. Absent means today in UTC. */
  readonly today?: string | null;
  /** Absent means "all". "unpaid" includes partly paid documents. */
  readonly status?: 'all' | 'unpaid' | 'paid' | 'overdue' | 'cancelled' | null;
  readonly columns?: ColumnFilters;
  /** Absent means "date". */
  readonly sort?: 'date' | 'number' | 'amount' | null;
  readonly limit?: number;
  readonly offset?: number;
}

export const invoicesFrom = 'FROM invoices i LEFT JOIN parties p ON p.id = i.party_id';

const { balance } = invoiceSettleSql;
const live = "i.status <> 'cancelled'";

/** The date that due dates are compared with. */
export function filterDay({ today }: Pick<InvoiceListFilter, 'today'>): string {
  return today || nowIso().slice(0, 10);
}

/** The WHERE conditions of a list. They work without a join with `parties`, so that counts and totals stay fast. */
export function invoiceConditions(filter: InvoiceListFilter): SqlQuery {
  const { id, expenseAccountCode, expenseItemId, branchId, firmId, partyId, from, to, columns = {} } = filter;
  const today = filterDay(filter);
  const conditions = [
    sql`i.company_id = ${filter.companyId} AND i.doc_type = ${filter.docType}
      AND i.deleted_at IS NULL AND i.status <> 'draft'`,
    id && sql`i.id = ${id}`,
    expenseAccountCode && sql`i.expense_account_code = ${expenseAccountCode}`,
    expenseItemId &&
      sql`EXISTS (SELECT 1 FROM invoice_lines l WHERE l.invoice_id = i.id AND l.expense_item_id = ${expenseItemId})`,
    branchId && sql`i.branch_id = ${branchId}`,
    // The plus sign keeps SQLite from using the index on `firm_id`. The `list` index is better, since it has nearly all
    // columns that are needed here.
    firmId && sql`+i.firm_id = ${firmId}`,
    partyId && sql`i.party_id = ${partyId}`,
    from && sql`i.doc_date >= ${from}`,
    to && sql`i.doc_date <= ${to}`,
    searchCondition(filter),
    statusCondition(filter.status, today),
    ...columnConditions(columns, today),
  ];
  return joinSql(
    conditions.filter((condition) => typeof condition === 'object' && condition !== null),
    ' AND ',
  );
}

function searchCondition({ companyId, search, hidesCosts }: InvoiceListFilter): SqlQuery | null {
  const pattern = searchPattern(search);
  if (pattern === null) return null;
  const amount = hidesCosts ? null : searchAmount(search);
  // Searches the party names once, not once for every document.
  return sql`(i.number LIKE ${pattern} OR i.party_id IN (${partiesNamed(companyId, pattern)})
    OR i.billing_name LIKE ${pattern} OR i.supplier_bill_no LIKE ${pattern}
    ${hidesCosts ? raw('') : sql`OR i.received_split LIKE ${pattern}`}
    ${amount === null ? raw('') : sql`OR i.grand_total_minor = ${amount}`})`;
}

function statusCondition(status: InvoiceListFilter['status'], today: string): SqlQuery | null {
  switch (status) {
    case 'unpaid':
      return raw(`${live} AND ${balance} > 0`);
    case 'paid':
      return raw(`${live} AND ${balance} <= 0`);
    case 'overdue':
      return sql`${raw(live)} AND ${pastDueSql(today)} AND ${raw(balance)} > 0`;
    case 'cancelled':
      return raw("i.status = 'cancelled'");
    default:
      return null;
  }
}

const unlessCancelled = (value: string) => `CASE WHEN ${live} THEN ${value} END`;

/** Columns whose filter compares the column's value, e.g. "greater than" or "contains". */
const plainColumns: readonly { id: string; column: string | readonly string[]; minor?: boolean }[] = [
  { id: 'date', column: 'i.doc_date' },
  { id: 'number', column: ['i.number', 'i.supplier_bill_no'] },
  { id: 'party', column: ['(SELECT name FROM parties WHERE id = i.party_id)', 'i.billing_name'] },
  { id: 'amount', column: unlessCancelled('i.grand_total_minor'), minor: true },
  { id: 'loyalty', column: unlessCancelled('COALESCE(i.loyalty_value_minor, 0)'), minor: true },
  { id: 'balance', column: unlessCancelled(balance), minor: true },
  // A document without a balance counts as one without a due date.
  { id: 'due', column: `CASE WHEN ${live} AND ${balance} > 0 THEN i.due_date END` },
];

function columnConditions(columns: ColumnFilters, today: string): (SqlQuery | null)[] {
  const { txn, payment_type: paymentType, status } = columns;
  return [
    ...plainColumns.map(({ id, column, minor }) => {
      const filter = columns[id];
      return filter && filter.kind !== 'list' && filter.kind !== 'status'
        ? columnFilterSql(column, filter, { minor })
        : null;
    }),
    hasChoices(txn)
      ? sql`i.doc_type || CASE WHEN i.status = 'cancelled' THEN '_cancelled' ELSE '' END IN (${sqlList(txn.values)})`
      : null,
    hasChoices(paymentType) ? paidBy(paymentType.values) : null,
    statusColumn(status, today),
  ];
}

function hasChoices(filter: ColumnFilter | undefined): filter is ColumnFilter & { kind: 'list' } {
  return filter?.kind === 'list' && filter.values.length > 0;
}

/**
 * Finds documents that were paid by one of these modes or through one of these bank accounts. Only counts money that
 * was entered on the document itself, not linked payments.
 */
function paidBy(values: readonly string[]): SqlQuery {
  const chosen = sql`(${sqlList(values)})`;
  return sql`CASE
    WHEN i.payment_mode IN ('cash', 'bank')
      THEN COALESCE(NULLIF(i.received_bank_account_id, ''), i.payment_mode) IN ${chosen}
    WHEN i.received_split <> '' THEN EXISTS (
      SELECT 1 FROM ${raw(splitRowsSql('i.received_split'))} r WHERE CASE r.type WHEN 'object'
        THEN COALESCE(NULLIF(r.value ->> 'bank_account_id', ''), r.value ->> 'mode') END IN ${chosen})
    WHEN i.received_minor > 0
      THEN COALESCE(NULLIF(i.received_bank_account_id, ''), i.received_mode) IN ${chosen}
    ELSE 0 END`;
}

function statusColumn(filter: ColumnFilter | undefined, today: string): SqlQuery | null {
  const chosen = filter?.kind === 'list' && filter.values.length === 1 ? filter.values[0] : null;
  const value = filter?.kind === 'status' ? filter.value : chosen;
  if (!value) return null;
  const days = /^overdue_(\d+)$/.exec(value)?.[1];
  return days === undefined
    ? sql`${invoiceStatusSql(today)} = ${value}`
    : sql`${invoiceStatusSql(today)} = 'overdue' AND julianday(${today}) - julianday(i.due_date) >= ${Number(days)}`;
}
