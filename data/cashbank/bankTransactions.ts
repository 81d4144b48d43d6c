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

/** What changed a bank account or the cash in hand: a document, payment, transfer or opening balance. */
export interface BankTxnRow {
  readonly sourceId: string;
  /** "opening", a document's type, "payment_in", "payment_out", a transfer's kind, or what the journal calls it. */
  readonly kind: string;
  readonly partyName: string;
  /** The account of an expense. */
  readonly category: string;
  readonly number: string;
  readonly date: string;
  /** HH:MM, empty when not known. */
  readonly time: string;
  /** Above 0 is money in. */
  readonly amountMinor: bigint;
  /** The advance of an order that has ended or paid it back: nothing is left to delete. */
  readonly ended: boolean;
  readonly description: string;
  readonly fromBank: string;
  readonly toBank: string;
}

export interface BankTxnFilter {
  readonly search?: string | null;
  /** By `type`, `name`, `date` and `amount`. */
  readonly columns?: ColumnFilters;
  readonly oldestFirst?: boolean;
}

/** The records behind the sources. SQLite leaves out those that a statement doesn't ask about. */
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
// Two devices may each have made an account of one code: the transaction must not be listed twice.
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
  // Nearly every record holds a given letter. And a pattern of none also finds an opening balance, which has no record.
  return pattern.length <= '%a%'.length ? allSources(scope) : searchedSources(scope, pattern);
}

/** To filter an account or to begin with its oldest, all of it is read: the window then tells how many there are. */
export const isReadWhole = (filter: BankTxnFilter): boolean => Boolean(filter.oldestFirst || where(filter));

/** Finds the sources of the window first: only their records are then read in full. */
export function txnWindowQuery(scope: MoneyScope, limit: number, offset: number, filter: BankTxnFilter = {}): SqlQuery {
  const whole = isReadWhole(filter);
  const sources = whole ? filteredSources(scope, filter) : latestSources(scope, offset + limit);
  const direction = filter.oldestFirst ? 'ASC' : 'DESC';
  const order = raw(`ORDER BY ${isOpening} ${filter.oldestFirst ? 'DESC' : 'ASC'},
    ${sourceDate} ${direction}, ${time} ${direction}, s.source_id ${direction}`);
  return sql`WITH ${sources}, found AS MATERIALIZED (
      SELECT s.*, ${raw(whole ? 'COUNT(*) OVER ()' : 'NULL')} AS total
      ${txnFrom('sources')} ${where(filter) ?? raw('')} ${order} LIMIT ${limit} OFFSET ${offset})
    SELECT s.source_id, s.amount, s.source_type, ${raw(kind)} AS kind,
      s.paid_on <> i.doc_date OR i.status = 'cancelled' OR i.deleted_at IS NOT NULL AS ended, ${raw(sourceDate)} AS date, ${raw(time)} AS time,
      ${raw(number)} AS number, party.name AS party_name, i.billing_name, ${raw(category)} AS category, t.description,
      f.name AS from_bank, g.name AS to_bank, ${offset} AS window_offset, s.total AS window_total
    ${txnFrom('found')} ${order}`;
}

// Put aside before they are counted, since SQLite leaves out no records of a sum.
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

/** Each source stands in a list once a day, so that the two name the row. */
export function mapBankTransactionWindow(rows: readonly Row[]): RowWindow<BankTxnRow & { readonly id: string }> {
  return mapRowWindow(rows, (row) => ({
    ...mapBankTransaction(row),
    id: `${text(row, 'source_id')} ${text(row, 'date')}`,
  }));
}
