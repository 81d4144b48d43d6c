/*
 * Stores the chart of accounts and supplies the balances shown in it. Reading is split in two: a
 * static method builds a query, and a matching mapper turns its rows into records, so one result
 * can serve several mappers. Writing goes through instance methods that take their time and stamps
 * from `context()`. Saving and deleting each run in one write transaction. Journal lines refer to
 * an account by its code, whereas its row and its opening balance are found by id, so the methods
 * that touch both need both.
 */
import type { ChartAccount, ChartInput } from '@/domain/ledger/chart';
import { AccountOpeningSource, type AccountSide } from '@/domain/ledger/openingBalance';
import {
  accountOpeningRules,
  mapOpeningState,
  type OpeningInput,
  type OpeningState,
  openingLinesQuery,
  restateOpening,
} from '../ledger/openingRestate';
import { PostingRepository } from '../ledger/postingRepository';
import { PARTY_BALANCE_SQL } from '../parties/partyBalance';
import type { DbTransaction, Row } from '../store/database';
import { columnsOf, type FieldColumns, trimmed } from '../store/fieldColumns';
import { assertLiveRow } from '../store/liveRow';
import { bool, minor, text } from '../store/rowReaders';
import { deleteRow, insertStamp, updateRow } from '../store/rowStamp';
import { insertRows, raw, type SqlQuery, sql } from '../store/sql';
import { BANK_BALANCE_SQL } from './bankBalance';

export type AccountRecord = Required<ChartAccount>;
export type PartyBalance = ChartInput['parties'][number];
export type BankBalance = ChartInput['banks'][number];
export type AccountOpeningInput = OpeningInput<AccountSide>;
export type AccountOpeningState = OpeningState<AccountSide>;

interface AccountFields {
  readonly name: string;
  readonly groupCode: string;
  readonly parentLedgerCode: string;
  readonly displayCode: string;
}

export interface AccountSaveInput {
  readonly orgId: string;
  readonly companyId: string;
  /** Null or absent for a new account. */
  readonly id?: string | null;
  /** Absent fields of a stored account keep their values. The type can only be set when the account is created. */
  readonly fields: Partial<AccountFields> & { readonly type?: string };
  /** Absent leaves the opening balance unchanged. */
  readonly opening?: AccountOpeningInput | null;
}

/**
 * Defaults for a new account, so that its row gets a value in each editable text column even if
 * the caller left some out.
 */
const emptyFields: AccountFields = { name: '', groupCode: '', parentLedgerCode: '', displayCode: '' };

const fieldColumns: FieldColumns<AccountFields> = {
  name: ['name', trimmed],
  groupCode: ['group_code', trimmed],
  parentLedgerCode: ['parent_ledger_code', trimmed],
  displayCode: ['display_code', trimmed],
};

export class AccountInUseError extends Error {
  override name = 'AccountInUseError';

  constructor() {
    super('account_in_use');
  }
}

/**
 * Contains the FROM clause, so a query only adds its WHERE. It selects `id` and `enabled` for
 * `mapAccountIds`, `mapGroupsEnabled` and `mapAccountOrNull`, although `mapAccount` reads neither.
 */
const columns = raw(
  'id, code, name, type, kind, group_code, parent_ledger_code, display_code, is_system, enabled FROM accounts',
);

function mapAccount(row: Row): AccountRecord {
  return {
    code: text(row, 'code'),
    name: text(row, 'name'),
    type: text(row, 'type'),
    kind: row.kind === 'group' ? 'group' : 'ledger',
    groupCode: text(row, 'group_code'),
    parentLedgerCode: text(row, 'parent_ledger_code'),
    displayCode: text(row, 'display_code'),
    isSystem: bool(row, 'is_system'),
  };
}

const mapBalance = (row: Row) => ({ id: text(row, 'id'), name: text(row, 'name'), balanceMinor: minor(row, 'bal') });

/** The chart of accounts. Balances are debits minus credits. */
export class AccountRepository extends PostingRepository {
  static accountsQuery(companyId: string): SqlQuery {
    return sql`SELECT ${columns} WHERE company_id = ${companyId} AND deleted_at IS NULL ORDER BY code`;
  }

  static mapAccounts(rows: readonly Row[]): AccountRecord[] {
    return rows.map(mapAccount);
  }

  /** Maps the code of an account to its id. */
  static mapAccountIds(rows: readonly Row[]): Map<string, string> {
    // Accounts created by `save` use their id as code, so both sides are equal for them. If two
    // rows had the same code, the later one would win.
    return new Map(rows.map((row) => [text(row, 'code'), text(row, 'id')]));
  }

  /** Maps the code of a group to whether it is enabled. */
  static mapGroupsEnabled(rows: readonly Row[]): Map<string, boolean> {
    const groups = rows.filter((row) => row.kind === 'group');
    return new Map(groups.map((row) => [text(row, 'code'), bool(row, 'enabled')]));
  }

  static accountQuery(accountId: string): SqlQuery {
    return sql`SELECT ${columns} WHERE id = ${accountId} AND deleted_at IS NULL`;
  }

  /** Returns null for a group, which has no balance of its own to edit. */
  static mapAccountOrNull([row]: readonly Row[]): (AccountRecord & { readonly id: string }) | null {
    // An empty result also gives null, so callers can't tell a missing or deleted account from a
    // group.
    return row && row.kind !== 'group' ? { ...mapAccount(row), id: text(row, 'id') } : null;
  }

  static ledgerBalancesQuery(companyId: string): SqlQuery {
    // Only codes with journal lines get a row. An account that was never posted to is absent from
    // the resulting map instead of having a zero.
    return sql`SELECT account_code, COALESCE(SUM(debit_minor - credit_minor), 0) AS bal FROM journal_lines
      WHERE company_id = ${companyId} GROUP BY account_code`;
  }

  static mapLedgerBalances(rows: readonly Row[]): Map<string, bigint> {
    return new Map(rows.map((row) => [text(row, 'account_code'), minor(row, 'bal')]));
  }

  static partyBalancesQuery(companyId: string): SqlQuery {
    return sql`SELECT p.id, p.name, p.kind, ${raw(PARTY_BALANCE_SQL)} AS bal FROM parties p
      WHERE p.company_id = ${companyId} AND p.deleted_at IS NULL`;
  }

  static mapPartyBalances(rows: readonly Row[]): PartyBalance[] {
    return rows.map((row) => ({ ...mapBalance(row), kind: text(row, 'kind') }));
  }

  /**
   * Includes deleted bank accounts that still have a balance. Otherwise the chart of accounts would show this balance
   * without the name of the bank account.
   */
  static bankBalancesQuery(companyId: string): SqlQuery {
    // The inner query computes the balance so that the outer WHERE can test it. A deleted account
    // with a balance of 500 is kept, one with 0 is dropped, and a live one is kept either way.
    return sql`SELECT id, name, bal FROM (
        SELECT b.id, b.name, b.deleted_at, ${raw(BANK_BALANCE_SQL)} AS bal FROM bank_accounts b
        WHERE b.company_id = ${companyId})
      WHERE deleted_at IS NULL OR bal <> 0`;
  }

  static mapBankBalances(rows: readonly Row[]): BankBalance[] {
    return rows.map(mapBalance);
  }

  static openingLinesQuery(accountId: string): SqlQuery {
    return openingLinesQuery(AccountOpeningSource, accountId);
  }

  static mapOpening(rows: readonly Row[], accountCode: string): AccountOpeningState {
    return mapOpeningState(rows, accountOpeningRules(AccountOpeningSource, accountCode));
  }

  async save({ orgId, companyId, id, fields, opening }: AccountSaveInput): Promise<string> {
    const ctx = this.context();
    const accountId = id ?? this.uuid();
    await this.db.writeTransaction(async (tx) => {
      if (id == null) {
        // The new account's id doubles as its code. The kind is fixed, so groups can't be created
        // here.
        const systemFields = {
          code: accountId,
          type: fields.type ?? '',
          kind: 'ledger',
          is_system: 0,
          tally_group: '',
        };
        const row = {
          id: accountId,
          ...systemFields,
          ...columnsOf(fieldColumns, { ...emptyFields, ...fields }),
          ...insertStamp({ orgId, companyId }, ctx),
        };
        await insertRows(tx, 'accounts', [row]);
      } else {
        await assertLiveRow(tx, 'accounts', id);
        await updateRow(tx, 'accounts', id, columnsOf(fieldColumns, fields), ctx);
      }
      // Leaves only the transaction callback. `save` still returns the id.
      if (!opening) return;
      // A stored account may have a code that differs from its id, and journal lines are matched
      // by code, so the code is read back here instead of assuming the id.
      const stored = await tx.getOptional('SELECT code FROM accounts WHERE id = ?', [accountId]);
      const code = stored ? text(stored, 'code') : accountId;
      await this.restateOpening(tx, orgId, companyId, accountId, code, opening, ctx.now);
    });
    return accountId;
  }

  /** Changes the opening balance within the caller's transaction. */
  restateOpening(
    tx: DbTransaction,
    orgId: string,
    companyId: string,
    accountId: string,
    accountCode: string,
    opening: AccountOpeningInput,
    now: string,
  ): Promise<void> {
    // The account's id identifies the source of the entries, while its code says which ledger
    // account the rules are for. `now` comes from the caller so that the entries carry the same
    // time as its other writes.
    const rules = accountOpeningRules(AccountOpeningSource, accountCode);
    return restateOpening(tx, { orgId, companyId, sourceId: accountId }, rules, opening, this.context(now));
  }

  setGroupEnabled(accountId: string, enabled: boolean): Promise<void> {
    return updateRow(this.db, 'accounts', accountId, { enabled: enabled ? 1 : 0 }, this.context());
  }

  /** Deletes an account. Refuses one that has journal lines. */
  async delete(accountId: string): Promise<void> {
    await this.db.writeTransaction(async (tx) => {
      // The EXISTS is a column, not a condition, so an unknown id gives no row and an account
      // without lines gives `used` = 0. The first case returns quietly, the second goes on to the
      // deletion. Lines of an opening balance count as use too.
      const account = await tx.getOptional(
        `SELECT EXISTS (SELECT 1 FROM journal_lines l WHERE l.company_id = a.company_id AND l.account_code = a.code) AS used
          FROM accounts a WHERE a.id = ?`,
        [accountId],
      );
      if (!account) return;
      if (bool(account, 'used')) throw new AccountInUseError();
      await deleteRow(tx, 'accounts', accountId, this.context());
    });
  }
}
