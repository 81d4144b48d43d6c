import { minor, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { accountOfMode } from '@/domain/payments/receiptModes';
import { type MoneyPart, readBanks } from '../books/moneyParts';
import { type Asked, rowsOf } from '../engine/report';

/** The money that one record moved in cash and bank accounts on a day. */
export interface MovedMoney {
  /** Whether it is the opening balance of an account. */
  readonly isOpening: boolean;
  readonly createdAt: string;
  /**
   * One part for each account, negative for money that was paid out. `named` are the payment types that the record
   * itself stores: they tell the mode of money without a bank account, e.g. "upi".
   */
  partsOf(named: readonly MoneyPart[]): MoneyPart[];
}

/**
 * The money of the report's day by record id, as posted in the ledger, so that its sum is the change of the balances.
 * Records whose postings cancel each other out are left out.
 */
export async function movedOn(asked: Asked): Promise<Map<unknown, MovedMoney>> {
  const banks = await readBanks(asked);
  const rows = await rowsOf(
    asked,
    sql`SELECT e.source_id, l.account_code, COALESCE(l.bank_account_id, '') AS bank_id,
        MAX(e.source_type) LIKE '%opening%' AS is_opening, MIN(e.created_at) AS created_at,
        SUM(l.debit_minor - l.credit_minor) AS amount
      FROM journal_entries e CROSS JOIN journal_lines l ON l.entry_id = e.id
      WHERE e.company_id = ${asked.companyId} AND e.entry_date = ${asked.to} AND +l.account_code IN ('CASH', 'BANK')
      GROUP BY e.source_id, l.account_code, bank_id HAVING SUM(l.debit_minor - l.credit_minor) <> 0`,
  );
  const ofRecord = Map.groupBy(rows, (row): unknown => row.source_id);
  return new Map(
    [...ofRecord].map(([id, lines]) => {
      const partsOf = (named: readonly MoneyPart[]) =>
        lines.map((line): MoneyPart => {
          const bankId = text(line, 'bank_id');
          const isUnnamed = ({ key, mode }: MoneyPart) => key === mode && accountOfMode(mode) === 'bank';
          const mode = line.account_code === 'CASH' ? 'cash' : (named.find(isUnnamed)?.mode ?? 'bank');
          const bank = banks.get(bankId) ?? null;
          return { key: bankId || mode, mode, bank, reference: null, amount: minor(line, 'amount') };
        });
      const isOpening = lines.some((line) => line.is_opening === 1);
      return [id, { isOpening, createdAt: text(lines[0] ?? {}, 'created_at'), partsOf }];
    }),
  );
}
