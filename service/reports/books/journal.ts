import { minor, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type Asked, rowsOf } from '../engine/report';

export interface AccountMovement {
  /** Debits less credits before the period. */
  readonly opening: bigint;
  readonly debit: bigint;
  readonly credit: bigint;
}

/**
 * Opening balance, debits and credits of each account with postings up to the end of the period, by account code.
 * Reversed entries count, and so do their reversals.
 */
export async function accountMovements(asked: Asked): Promise<Map<string, AccountMovement>> {
  const { companyId, from, to } = asked;
  const rows = await rowsOf(
    asked,
    sql`SELECT l.account_code, SUM(l.debit_minor - l.credit_minor) FILTER (WHERE e.entry_date < ${from}) AS opening,
        SUM(l.debit_minor) FILTER (WHERE e.entry_date >= ${from}) AS debit,
        SUM(l.credit_minor) FILTER (WHERE e.entry_date >= ${from}) AS credit
      FROM journal_lines l CROSS JOIN journal_entries e ON e.id = l.entry_id
      WHERE l.company_id = ${companyId} AND e.entry_date <= ${to} GROUP BY l.account_code`,
  );
  return new Map(
    rows.map((row) => [
      text(row, 'account_code'),
      { opening: minor(row, 'opening'), debit: minor(row, 'debit'), credit: minor(row, 'credit') },
    ]),
  );
}

/**
 * The balance of each party at the end of the period, by party id. Above 0 the party owes the shop, below 0 the shop
 * owes the party.
 */
export async function partyBalances(asked: Asked): Promise<Map<unknown, bigint>> {
  const rows = await rowsOf(
    asked,
    sql`SELECT l.party_id, SUM(l.debit_minor - l.credit_minor) AS balance
      FROM journal_lines l CROSS JOIN journal_entries e ON e.id = l.entry_id
      WHERE l.company_id = ${asked.companyId} AND l.account_code IN ('AR', 'AP') AND e.entry_date <= ${asked.to}
      GROUP BY l.party_id`,
  );
  return new Map(rows.map((row) => [row.party_id, minor(row, 'balance')]));
}
