import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { DocType } from '@/domain/documents/documentTypes';
import { partiesNamed } from '../store/search';
import { raw, type SqlQuery, sql, sqlList } from '../store/sql';

/** Selects the money of one bank account, or all cash of a company. */
export interface MoneyScope {
  /** Condition for the journal lines `l`. */
  readonly lines: SqlQuery;
  readonly companyId: SqlQuery;
}

export function bankScope(bankAccountId: string): MoneyScope {
  return {
    lines: sql`l.bank_account_id = ${bankAccountId} AND l.account_code = 'BANK'`,
    companyId: sql`(SELECT company_id FROM bank_accounts WHERE id = ${bankAccountId})`,
  };
}

export function cashScope(companyId: string): MoneyScope {
  return { lines: sql`l.company_id = ${companyId} AND l.account_code = 'CASH'`, companyId: sql`${companyId}` };
}

export const isOpening = "s.source_type IN ('bank_opening', 'bank_opening_reversal')";

/**
 * A source is whatever has moved money: usually a document, payment or transfer. `s` stands for a table with the ids of
 * sources (`source_id`). `sourceRecords` joins the documents, payments and transfers that have these ids. `sourceDate`
 * is the date under which a source is listed.
 */
export const sourceRecords = `LEFT JOIN invoices i ON i.id = s.source_id
  LEFT JOIN payments p ON p.id = s.source_id
  LEFT JOIN cash_transfers t ON t.id = s.source_id`;
export const sourceDate = 'COALESCE(s.paid_on, i.doc_date, p.pay_date, t.transfer_date, s.entry_date)';

/**
 * Columns to select from journal lines `l` and their entries `e`. Materialize the result before grouping it. Otherwise
 * SQLite would sort the rows together with the JSON text in which they are stored.
 */
const moves = ({ companyId }: MoneyScope) =>
  sql`SELECT e.source_id, e.entry_date, e.source_type, l.debit_minor - l.credit_minor AS amount,
    CASE WHEN e.source_id IN (SELECT id FROM invoices WHERE company_id = ${companyId}
      AND doc_type IN (${sqlList([...DocTypeSets.orders])}) AND received_minor > 0) THEN e.entry_date END AS paid_on`;

/**
 * Adds up the amounts of each source, for orders separately for each day. Leaves out totals of zero, e.g. of cancelled
 * documents.
 */
const totals = (table: string) =>
  raw(`SELECT source_id, paid_on, MIN(entry_date) AS entry_date, MAX(source_type) AS source_type, SUM(amount) AS amount
    FROM ${table} GROUP BY source_id, paid_on HAVING SUM(amount) <> 0`);

/** The table `sources`: the total amount that each source has moved. */
export function allSources(scope: MoneyScope): SqlQuery {
  return sql`moved AS MATERIALIZED (
      ${moves(scope)} FROM journal_lines l JOIN journal_entries e ON e.id = l.entry_id WHERE ${scope.lines}),
    sources AS MATERIALIZED (${totals('moved')})`;
}

/** Transactions a day in a busy account, to estimate how many of the latest days `latestSources` has to read. */
const busyPerDay = 25;

/**
 * Builds the table `sources` for a list of the newest `count` transactions. Reads only the latest days of a busy
 * account, since the list is queried again after every change.
 */
export function latestSources(scope: MoneyScope, count: number): SqlQuery {
  const { lines, companyId } = scope;
  // `recent` contains the sources that may be listed under `since.day` or a later day, because their record or journal
  // entry has such a date.
  return sql`since AS MATERIALIZED (
      SELECT company_id, date(MAX(entry_date), ${`-${Math.ceil(count / busyPerDay)} days`}) AS day
      FROM journal_entries WHERE company_id = ${companyId}),
    recent AS MATERIALIZED (
      SELECT e.source_id AS id FROM since CROSS JOIN journal_entries e
        ON e.company_id = since.company_id AND e.entry_date >= since.day
        WHERE EXISTS (SELECT 1 FROM journal_lines l WHERE l.entry_id = e.id AND ${lines})
      UNION SELECT p.id FROM since CROSS JOIN payments p
        ON p.company_id = since.company_id AND p.kind IN ('in', 'out') AND p.pay_date >= since.day
      UNION SELECT i.id FROM since CROSS JOIN invoices i
        ON i.company_id = since.company_id AND i.doc_type IN (${sqlList(Object.values(DocType))}) AND i.doc_date >= since.day
      UNION SELECT t.id FROM since CROSS JOIN cash_transfers t
        ON t.company_id = since.company_id AND t.transfer_date >= since.day),
    recently_moved AS MATERIALIZED (
      ${moves(scope)} FROM recent CROSS JOIN journal_entries e ON e.source_id = recent.id
        CROSS JOIN journal_lines l ON l.entry_id = e.id AND ${lines}),
    latest AS MATERIALIZED (
      SELECT s.* FROM (${totals('recently_moved')}) s ${raw(sourceRecords)}
      WHERE ${raw(sourceDate)} >= (SELECT day FROM since) AND (${raw(isOpening)}) IS NOT TRUE),
    too_few AS MATERIALIZED (SELECT n FROM (SELECT COUNT(*) AS n FROM latest) WHERE n < ${count}),
    moved AS MATERIALIZED (
      ${moves(scope)} FROM too_few CROSS JOIN journal_lines l CROSS JOIN journal_entries e ON e.id = l.entry_id WHERE ${lines}),
    sources AS MATERIALIZED (
      SELECT * FROM latest WHERE NOT EXISTS (SELECT 1 FROM too_few) UNION ALL ${totals('moved')})`;
}

/** An account with no more lines than this is read completely, which is faster than searching the company's records. */
const busyLines = 5_000;

/**
 * If a search finds at least this many records, the whole account is read: finding the journal entries of so many
 * records would take as long.
 */
const recordsMax = 20_000;

/**
 * Builds the table `sources` for a search in numbers, names and descriptions. It may contain sources that do not match,
 * so the caller must filter it.
 */
export function searchedSources(scope: MoneyScope, pattern: string): SqlQuery {
  const { lines } = scope;
  // If the account has no more than `busyLines` lines, `company` is empty. `records` and `few` are then empty, too, and
  // `moved` reads all lines of the account.
  const company = raw('(SELECT id FROM company)');
  const banks = sql`(SELECT id FROM bank_accounts WHERE name LIKE ${pattern})`;
  return sql`company AS MATERIALIZED (
      SELECT l.company_id AS id FROM journal_lines l WHERE ${lines} LIMIT 1 OFFSET ${busyLines}),
    named AS MATERIALIZED (${partiesNamed(company, pattern)}),
    records AS MATERIALIZED (SELECT id FROM (
        SELECT p.id FROM payments p WHERE p.company_id = ${company} AND p.kind IN ('in', 'out')
          AND (p.number LIKE ${pattern} OR p.party_id IN (SELECT id FROM named))
        UNION ALL SELECT i.id FROM invoices i
          WHERE i.company_id = ${company} AND i.doc_type IN (${sqlList(Object.values(DocType))})
          AND (i.number LIKE ${pattern} OR i.party_id IN (SELECT id FROM named)
            OR i.expense_account_code IN (SELECT code FROM accounts WHERE name LIKE ${pattern}))
        UNION ALL SELECT t.id FROM cash_transfers t WHERE t.company_id = ${company}
          AND (t.description LIKE ${pattern} OR t.from_bank_account_id IN ${banks} OR t.to_bank_account_id IN ${banks}
            OR t.cheque_source_id <> ''))
      LIMIT ${recordsMax}),
    few AS MATERIALIZED (SELECT id FROM company WHERE (SELECT COUNT(*) FROM records) < ${recordsMax}),
    moved AS MATERIALIZED (
      ${moves(scope)} FROM few CROSS JOIN records CROSS JOIN journal_entries e ON e.source_id = records.id
        CROSS JOIN journal_lines l ON l.entry_id = e.id AND ${lines}
      UNION ALL ${moves(scope)} FROM journal_lines l JOIN journal_entries e ON e.id = l.entry_id
        WHERE ${lines} AND NOT EXISTS (SELECT 1 FROM few)),
    sources AS MATERIALIZED (${totals('moved')})`;
}
