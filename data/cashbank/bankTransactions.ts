import { type ColumnFilters, columnFilterSql } from '../store/columnFilter';
import type { Row } from '../store/database';
import { bool, day, minor, text } from '../store/rowReaders';
import { plainPattern } from '../store/search';
import { joinSql, raw, type SqlQuery, sql } from '../store/sql';
import { mapRowWindow, type RowWindow } from '../store/window';
import {
  allSources,
  isOpening,
  latestSources,
  type MoneyScope,
  searchedSources,
  sourceDate,
  sourceRecords,
} from './moneySources';

/** A transaction of a bank account or of the cash in hand, e.g. a payment or an opening balance. */
export interface BankTxnRow {
  readonly sourceId: string;
  /**
   * "opening", a document type, "payment_in", "payment_out" or a transfer's kind. For anything else, the journal's
   * source type.
   */
  readonly kind: string;
  readonly partyName: string;
  /** The name of an expense's category. */
  readonly category: string;
  readonly number: string;
  readonly date: string;
  /** HH:MM. Empty if unknown. */
  readonly time: string;
  /** Positive for money that came in. */
  readonly amountMinor: bigint;
  /** True if the row cannot be deleted, e.g. because it repays the advance of an order. */
  readonly ended: boolean;
  readonly description: string;
  readonly fromBank: string;
  readonly toBank: string;
}

export interface BankTxnFilter {
  readonly search?: string | null;
  /** Filters for `type`, `name`, `date` and `amount`. */
  readonly columns?: ColumnFilters;
  readonly oldestFirst?: boolean;
}

/**
 * Joins each source, i.e. each record that has moved money, with its details, such as the party. SQLite skips the joins
 * whose columns a query does not use.
 */
const txnFrom = (table: string) =>
  raw(`FROM ${table} s
    ${sourceRecords}
    LEFT JOIN bank_accounts f ON f.id = t.from_bank_account_id
    LEFT JOIN bank_accounts g ON g.id = t.to_bank_account_id
    LEFT JOIN payments cp ON cp.id = t.cheque_source_id
    LEFT JOIN invoices ci ON ci.id = t.cheque_source_id
    LEFT JOIN parties party ON party.id = COALESCE(i.party_id, p.party_id, cp.party_id, ci.party_id)`);

const kind = `CASE WHEN ${isOpening} THEN 'opening' WHEN i.id IS NOT NULL THEN i.doc_type
  WHEN p.id IS NOT NULL THEN 'payment_' || p.kind WHEN t.id IS NOT NULL THEN t.kind ELSE s.source_type END`;
const time = "CASE WHEN s.paid_on <> i.doc_date THEN '' ELSE COALESCE(i.doc_time, '') END";
const number = "COALESCE(i.number, p.number, '')";
// A subquery and no join: if two accounts had the same code, a join would list the transaction twice.
const category = `(SELECT a.name FROM accounts a
  WHERE a.company_id = i.company_id AND a.code = i.expense_account_code AND i.expense_account_code <> '' LIMIT 1)`;
const names = ['party.name', category, 't.description', 'f.name', 'g.name'];

function where({ search, columns = {} }: BankTxnFilter): SqlQuery | null {
  const { type, name, date, amount } = columns;
  const conditions = [
    search?.trim() ? columnFilterSql([...names, number], { kind: 'text', op: 'contains', value: search }) : null,
    type?.kind === 'list' ? columnFilterSql(kind, type) : null,
    name?.kind === 'text' ? columnFilterSql(names, name) : null,
    date?.kind === 'date' ? columnFilterSql(sourceDate, date) : null,
    amount?.kind === 'number' ? columnFilterSql('ABS(s.amount)', amount, { minor: true }) : null,
  ].filter((condition) => condition !== null);
  return conditions.length > 0 ? sql`WHERE ${joinSql(conditions, ' AND ')}` : null;
}

function filteredSources(scope: MoneyScope, { search }: BankTxnFilter): SqlQuery {
  const pattern = plainPattern(search ?? '');
  // Reads the whole account if at most one letter is typed: a single letter matches nearly every record, and an empty
  // search must also find opening balances, which have no record.
  return pattern.length <= '%a%'.length ? allSources(scope) : searchedSources(scope, pattern);
}

/** Whether the list's query finds all matching transactions, and not only the latest. If so, it also counts them. */
export const isReadWhole = (filter: BankTxnFilter): boolean => Boolean(filter.oldestFirst || where(filter));

/** One window of the list. Finds the sources first, so that only the displayed records are read in full. */
export function txnWindowQuery(scope: MoneyScope, limit: number, offset: number, filter: BankTxnFilter = {}): SqlQuery {
  const readsAll = isReadWhole(filter);
  const sources = readsAll ? filteredSources(scope, filter) : latestSources(scope, offset + limit);
  const direction = filter.oldestFirst ? 'ASC' : 'DESC';
  const order = raw(`ORDER BY ${isOpening} ${filter.oldestFirst ? 'DESC' : 'ASC'},
    ${sourceDate} ${direction}, ${time} ${direction}, s.source_id ${direction}`);
  return sql`WITH ${sources}, found AS MATERIALIZED (
      SELECT s.*, ${raw(readsAll ? 'COUNT(*) OVER ()' : 'NULL')} AS total
      ${txnFrom('sources')} ${where(filter) ?? raw('')} ${order} LIMIT ${limit} OFFSET ${offset})
    SELECT s.source_id, s.amount, s.source_type, ${raw(kind)} AS kind,
      s.paid_on <> i.doc_date OR i.status = 'cancelled' OR i.deleted_at IS NOT NULL AS ended, ${raw(sourceDate)} AS date, ${raw(time)} AS time,
      ${raw(number)} AS number, party.name AS party_name, i.billing_name, ${raw(category)} AS category, t.description,
      f.name AS from_bank, g.name AS to_bank, ${offset} AS window_offset, s.total AS window_total
    ${txnFrom('found')} ${order}`;
}

// Counts a materialized subquery, since SQLite does not skip unused joins in a query with COUNT.
export function txnCountQuery(scope: MoneyScope, filter: BankTxnFilter = {}): SqlQuery {
  return sql`WITH ${filteredSources(scope, filter)}, found AS MATERIALIZED (
      SELECT s.source_id ${txnFrom('sources')} ${where(filter) ?? raw('')})
    SELECT COUNT(*) AS n FROM found`;
}

export function txnKindsQuery(scope: MoneyScope): SqlQuery {
  return sql`WITH ${allSources(scope)}, found AS MATERIALIZED (SELECT ${raw(kind)} AS kind ${txnFrom('sources')})
    SELECT DISTINCT kind FROM found ORDER BY kind`;
}

function mapBankTransaction(row: Row): BankTxnRow {
  return {
    sourceId: text(row, 'source_id'),
    kind: text(row, 'kind'),
    partyName: text(row, 'party_name'),
    category: text(row, 'category'),
    number: text(row, 'number'),
    date: day(row, 'date') ?? '',
    time: text(row, 'time').slice(0, 5),
    amountMinor: minor(row, 'amount'),
    ended: bool(row, 'ended'),
    description: text(row, 'description'),
    fromBank: text(row, 'from_bank'),
    toBank: text(row, 'to_bank'),
  };
}

export const mapBankTransactions = (rows: readonly Row[]): BankTxnRow[] => rows.map(mapBankTransaction);

/**
 * Adds a unique `id` to each row. It consists of source and date, since a source appears in the list at most once a
 * day.
 */
export function mapBankTransactionWindow(rows: readonly Row[]): RowWindow<BankTxnRow & { readonly id: string }> {
  return mapRowWindow(rows, (row) => ({
    ...mapBankTransaction(row),
    id: `${text(row, 'source_id')} ${text(row, 'date')}`,
  }));
}
