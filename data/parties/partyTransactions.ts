import { DocTypeSets, pricedAtCost } from '@/domain/documents/docTypeSets';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { filterDay, invoiceListStatuses } from '../documents/invoiceFilter';
import { invoiceSettleSql, invoiceStatusSql } from '../documents/settlement';
import { paymentUnusedSql } from '../payments/unused';
import { type ColumnFilters, columnFilterSql } from '../store/columnFilter';
import type { Row } from '../store/database';
import { int, minor, str, text } from '../store/rowReaders';
import { searchAmount, searchPattern } from '../store/search';
import { joinSql, raw, type SqlQuery, sql, sqlCodes } from '../store/sql';
import { mapRowCount, mapRowWindow, type RowWindow } from '../store/window';

/** The values of the status filter in a party's statement. */
export const partyTxnStatuses = [...invoiceListStatuses, 'used', 'unused'] as const;

export interface PartyTxnOptions {
  /** Bills due before this date are overdue. Absent means today in UTC. */
  readonly today?: string | null;
  readonly search?: string | null;
  readonly columns?: ColumnFilters;
  /**
   * Hides the amounts of documents with cost prices, e.g. purchases, for users who may not see costs. Searches, filters
   * and sorting ignore these amounts as well, because they could otherwise be found by trial and error.
   */
  readonly hidesCosts?: boolean;
  /** Absent lists the newest date first. */
  readonly sort?: { readonly column: string; readonly dir: 'asc' | 'desc' } | null;
}

/** A row of a party's statement: a document, a payment or the opening balance. */
export interface PartyTxnRow {
  readonly source: string;
  readonly id: string;
  /** `docType`, followed by "_cancelled" if the record was cancelled. */
  readonly type: string;
  readonly docType: string;
  readonly number: string;
  readonly date: string;
  /** HH:MM. Empty if unknown. */
  readonly time: string;
  readonly createdAt: string;
  /** Null when cancelled, and for documents with cost prices, e.g. purchases, if costs are hidden. */
  readonly totalMinor: bigint | null;
  /**
   * The open or unused amount. Null whenever `totalMinor` is, and for documents that cannot be owed, e.g. estimates.
   */
  readonly balanceMinor: bigint | null;
  readonly dueDate: string | null;
  /** Empty for records without a status, e.g. estimates. */
  readonly status: string;
  readonly overdueDays: number;
}

const isPosting = `i.doc_type IN (${sqlCodes(DocTypeSets.posting)})`;

const typesAtCost = sqlCodes(DocTypeSpecs.all.map(({ docType }) => docType).filter(pricedAtCost));

function documents(options: PartyTxnOptions, scope: SqlQuery): SqlQuery {
  const today = filterDay(options);
  const isHidden = raw(`i.status = 'cancelled'${options.hidesCosts ? ` OR i.doc_type IN (${typesAtCost})` : ''}`);
  return sql`
  SELECT 'invoice' AS src, i.id, i.doc_type || CASE i.status WHEN 'cancelled' THEN '_cancelled' ELSE '' END AS type,
    i.doc_type, i.number AS num, i.doc_date AS d, COALESCE(i.doc_time, '') AS tm, COALESCE(i.created_at, '') AS ca,
    CASE WHEN ${isHidden} THEN NULL ELSE i.grand_total_minor END AS total,
    CASE WHEN ${isHidden} THEN NULL WHEN ${raw(isPosting)} OR i.doc_type IN (${raw(sqlCodes(DocTypeSets.orders))})
      THEN ${raw(invoiceSettleSql.balance)} END AS bal,
    CASE WHEN i.status <> 'cancelled' AND i.doc_type IN (${raw(sqlCodes(DocTypeSets.payable))}) THEN i.due_date END AS due,
    CASE WHEN i.status = 'cancelled' OR ${raw(isPosting)} THEN ${invoiceStatusSql(today)} ELSE '' END AS st
  FROM invoices i WHERE ${scope} AND i.deleted_at IS NULL AND i.status <> 'draft'`;
}

const payments = (scope: SqlQuery) => sql`
  SELECT 'payment', p.id, 'payment_' || p.kind || CASE p.status WHEN 'cancelled' THEN '_cancelled' ELSE '' END,
    'payment_' || p.kind, p.number, p.pay_date, '', COALESCE(p.created_at, ''),
    CASE WHEN p.status <> 'cancelled' THEN p.amount_minor END,
    CASE WHEN p.status <> 'cancelled' THEN ${raw(paymentUnusedSql)} END, NULL,
    CASE WHEN p.status = 'cancelled' THEN 'cancelled' WHEN ${raw(paymentUnusedSql)} > 0 THEN 'unused' ELSE 'used' END
  FROM payments p WHERE ${scope} AND p.deleted_at IS NULL AND p.status <> 'draft'`;

const opening = (partyId: string) => sql`
  SELECT 'opening', ${partyId}, side, side, '', (SELECT e.entry_date FROM journal_entries e
      WHERE e.source_type = ${PartyOpeningSource.opening} AND e.source_id = ${partyId} ORDER BY e.hlc DESC LIMIT 1),
    '', '', ABS(net), ABS(net), NULL, ''
  FROM (SELECT net, CASE WHEN net > 0 THEN 'opening_receivable' ELSE 'opening_payable' END AS side
    FROM (SELECT SUM(l.debit_minor - l.credit_minor) AS net FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
      WHERE e.source_type IN (${PartyOpeningSource.opening}, ${PartyOpeningSource.reversal}) AND e.source_id = ${partyId}
        AND l.party_id = ${partyId} AND l.account_code IN ('AR', 'AP')))
  WHERE net <> 0`;

/**
 * The FROM and WHERE clauses that select the rows of a party's statement, filtered by the options. The rows have the
 * alias `t`.
 */
function from(companyId: string, partyId: string, options: PartyTxnOptions = {}): SqlQuery {
  const ofParty = (table: string) =>
    sql`${raw(table)}.party_id = ${partyId} AND ${raw(table)}.company_id = ${companyId}`;
  const all = [documents(options, ofParty('i')), payments(ofParty('p')), opening(partyId)];
  return sql`FROM (${joinSql(all, ' UNION ALL ')}) t ${where(options)}`;
}

/** The columns that can be filtered, each with its kind of filter. The status has a condition of its own. */
const filtered = [
  { key: 'type', kind: 'list', column: 't.type' },
  { key: 'number', kind: 'text', column: 't.num' },
  { key: 'date', kind: 'date', column: 't.d' },
  { key: 'total', kind: 'number', column: 't.total', minor: true },
  { key: 'balance', kind: 'number', column: 't.bal', minor: true },
  { key: 'due', kind: 'date', column: 't.due' },
] as const;

function where(options: PartyTxnOptions): SqlQuery {
  const { search, columns = {} } = options;
  const conditions = [
    searchCondition(search),
    ...filtered.map(({ key, kind, column, ...more }) => {
      const filter = columns[key];
      return filter?.kind === kind ? columnFilterSql(column, filter, more) : null;
    }),
    statusCondition(columns.status, filterDay(options)),
  ].filter((condition) => condition !== null);
  return conditions.length > 0 ? sql`WHERE ${joinSql(conditions, ' AND ')}` : raw('');
}

function searchCondition(search: string | null | undefined): SqlQuery | null {
  const pattern = searchPattern(search);
  if (pattern === null) return null;
  const amount = searchAmount(search);
  return amount === null ? sql`t.num LIKE ${pattern}` : sql`(t.num LIKE ${pattern} OR ${amount} IN (t.total, t.bal))`;
}

function statusCondition(filter: ColumnFilters[string], today: string): SqlQuery | null {
  if (filter?.kind !== 'list' || filter.values.length === 0) return null;
  const any = filter.values.map((value) => {
    const days = /^overdue_(\d+)$/.exec(value)?.[1];
    return days === undefined
      ? sql`t.st = ${value}`
      : sql`t.st = 'overdue' AND julianday(${today}) - julianday(t.due) >= ${Number(days)}`;
  });
  return sql`(${joinSql(any, ' OR ')})`;
}

function countQuery(companyId: string, partyId: string, options?: PartyTxnOptions): SqlQuery {
  return sql`SELECT COUNT(*) AS n ${from(companyId, partyId, options)}`;
}

const newestDay = 't.d DESC, t.tm, t.ca';
const sortColumns: ReadonlyMap<string, string> = new Map([
  ['type', 't.type'],
  ['number', 't.num COLLATE NOCASE'],
  ['total', 't.total'],
  ['balance', 't.bal'],
  ['due', 't.due'],
  ['status', 't.st'],
]);

function orderBy({ sort }: PartyTxnOptions): SqlQuery {
  const direction = sort?.dir === 'asc' ? 'ASC' : 'DESC';
  if (sort?.column === 'date') return raw(`ORDER BY t.d ${direction}, t.tm ${direction}, t.ca ${direction}`);
  const column = sortColumns.get(sort?.column ?? '');
  return raw(`ORDER BY ${column ? `${column} ${direction}, ` : ''}${newestDay}`);
}

/**
 * One window of the statement. Finds the ids first, so that usually balances are only computed for the displayed rows.
 */
function windowQuery(
  companyId: string,
  partyId: string,
  limit: number,
  offset: number,
  options: PartyTxnOptions = {},
): SqlQuery {
  const today = filterDay(options);
  const order = orderBy(options);
  const found = (source: string) => sql`(SELECT id FROM found WHERE src = ${source})`;
  const rows = [
    documents(options, sql`i.id IN ${found('invoice')}`),
    payments(sql`p.id IN ${found('payment')}`),
    sql`${opening(partyId)} AND EXISTS ${found('opening')}`,
  ];
  return sql`WITH found AS MATERIALIZED (
      SELECT t.src, t.id ${from(companyId, partyId, options)} ${order} LIMIT ${limit} OFFSET ${offset})
    SELECT t.*, CASE t.st WHEN 'overdue' THEN CAST(julianday(${today}) - julianday(t.due) AS INTEGER) ELSE 0 END AS od,
      ${offset} AS window_offset
    FROM (${joinSql(rows, ' UNION ALL ')}) t ${order}`;
}

function mapRow(row: Row): PartyTxnRow {
  return {
    source: text(row, 'src'),
    id: text(row, 'id'),
    type: text(row, 'type'),
    docType: text(row, 'doc_type'),
    number: text(row, 'num'),
    date: text(row, 'd').slice(0, 10),
    time: text(row, 'tm').slice(0, 5),
    createdAt: text(row, 'ca'),
    totalMinor: amount(row, 'total'),
    balanceMinor: amount(row, 'bal'),
    dueDate: str(row, 'due'),
    status: text(row, 'st'),
    overdueDays: int(row, 'od') ?? 0,
  };
}

const mapRows = (rows: readonly Row[]): PartyTxnRow[] => rows.map(mapRow);

const mapWindow = (rows: readonly Row[]): RowWindow<PartyTxnRow> => mapRowWindow(rows, mapRow);

const amount = (row: Row, column: string) => (str(row, column) === null ? null : minor(row, column));

/** Queries for a party's statement: its documents, payments and opening balance in one list. */
export const PartyTransactions = { from, countQuery, windowQuery, mapCount: mapRowCount, mapRows, mapWindow } as const;
