/*
 * Stores a company's bank accounts with their opening balances and print settings, and reads the
 * transactions and balances of bank accounts and of cash. Static methods build queries and map
 * their rows, while instance methods write. `save` and `delete` each do their work in one write
 * transaction with one time, and `restateOpening` and `writePrintFirms` join a transaction that
 * the caller already holds. Balances are summed from journal lines as debits minus credits.
 * Opening balances are signed for callers of this class, but the ledger rules see a debit or
 * credit side with an unsigned amount.
 */
import type { BankPrintFlags } from '@/domain/company/bankPrint';
import { Accounts } from '@/domain/ledger/accounts';
import { JournalLine } from '@/domain/ledger/journalLine';
import type { AccountSide } from '@/domain/ledger/openingBalance';
import type { TransferKind } from '@/domain/ledger/transfer';
import {
  accountOpeningRules,
  mapOpeningLines,
  mapOpeningState,
  type OpeningRules,
  openingLinesQuery,
  restateOpening,
} from '../ledger/openingRestate';
import { PostingRepository } from '../ledger/postingRepository';
import { type Hlc, mapMeta, type RowMeta } from '../store/clock';
import type { CompanyDatabase, DbTransaction, Row } from '../store/database';
import { columnsOf, type FieldColumns, flag, trimmed } from '../store/fieldColumns';
import { assertLiveRow } from '../store/liveRow';
import { bool, day, int, minor, str, text } from '../store/rowReaders';
import { insertStamp, updateRow, updateRows } from '../store/rowStamp';
import { insertRows, raw, type SqlQuery, sql } from '../store/sql';
import { mapRowCount } from '../store/window';
import { BANK_BALANCE_SQL } from './bankBalance';
import {
  type BankPrintFirms,
  editedPrintFirms,
  mapPrintFirms,
  printFirmsQuery,
  writePrintFirms,
} from './bankPrintFirms';
import {
  type BankTxnFilter,
  mapBankTransactions,
  mapBankTransactionWindow,
  txnCountQuery,
  txnKindsQuery,
  txnWindowQuery,
} from './bankTransactions';
import { bankScope, cashScope } from './moneySources';

/** Journal source types of opening balances. Their source id is the bank account's id. */
export const BankOpeningSource = { opening: 'bank_opening', reversal: 'bank_opening_reversal' } as const;

export interface BankFields extends BankPrintFlags {
  readonly name: string;
  readonly bankName: string;
  readonly accountNo: string;
  readonly ifsc: string;
  readonly upiId: string;
  readonly holderName: string;
}

export interface BankAccount extends BankFields, RowMeta {}

export interface BankAccountRow extends BankAccount {
  readonly balanceMinor: bigint;
}

export interface BankOpeningInput {
  /** An integer. Negative for an overdrawn account. */
  readonly amountMinor: bigint | number;
  /** YYYY-MM-DD. */
  readonly asOf: string;
}

export interface BankOpeningState {
  readonly amountMinor: bigint;
  readonly asOf: string | null;
}

export interface BankSaveInput {
  readonly orgId: string;
  readonly companyId: string;
  /** Null or absent for a new bank account. */
  readonly id?: string | null;
  /** Absent fields of a stored account keep their values. */
  readonly fields: Partial<BankFields>;
  /** The firms on whose documents the account is printed. Absent leaves them unchanged. */
  readonly printFirms?: BankPrintFirms | null;
  /**
   * The value of `printFirms` when the form was opened. If given, changes that another device has made since are kept.
   */
  readonly printFirmsFilled?: BankPrintFirms | null;
  /** Absent leaves the opening balance unchanged. */
  readonly opening?: BankOpeningInput | null;
}

/** A transfer between cash and bank accounts, a manual balance adjustment, or a cheque's deposit or withdrawal. */
export interface CashTransfer {
  readonly id: string;
  readonly kind: TransferKind;
  readonly fromBankAccountId: string | null;
  readonly toBankAccountId: string | null;
  readonly amountMinor: bigint;
  readonly date: string;
  readonly description: string;
  readonly revision: number;
  readonly amendedAt: string | null;
}

export class BankInUseError extends Error {
  override name = 'BankInUseError';

  constructor() {
    super('bank_in_use');
  }
}

/**
 * Rules for the shared bank ledger account, without any bank account's id. They are enough for
 * reading an opening balance. Writing goes through `openingRules`.
 */
const openings = accountOpeningRules(BankOpeningSource, Accounts.bank);

/**
 * All bank accounts share one ledger account in the chart, so their journal lines must contain the bank account's id.
 */
function openingRules(bankAccountId: string): OpeningRules<AccountSide> {
  // Only the bank line gets the id, and the opposite line stays as it is. The line is copied
  // instead of changed. For an opening of 5000 in credit, the credit to the bank carries the id
  // and the debit to the opening equity account doesn't.
  const withBankId = (lines: readonly JournalLine[]) =>
    lines.map((line) => (line.accountCode === Accounts.bank ? new JournalLine({ ...line, bankAccountId }) : line));
  return {
    ...openings,
    posting: (side, amountMinor) => withBankId(openings.posting(side, amountMinor)),
    // Reversals need the id as well. Without it the account's balance, which sums lines by bank
    // account id, would still include the reversed amount.
    reversal: (lines) => withBankId(openings.reversal(lines)),
  };
}

/**
 * Maps each field to its column and to the conversion applied on writing. The `ifsc` is also put
 * in upper case, so ` hdfc0001234 ` is stored as `HDFC0001234`.
 */
const columns: FieldColumns<BankFields> = {
  name: ['name', trimmed],
  bankName: ['bank_name', trimmed],
  accountNo: ['account_no', trimmed],
  ifsc: ['ifsc', (value) => value.trim().toUpperCase()],
  upiId: ['upi_id', trimmed],
  holderName: ['holder_name', trimmed],
  printUpiQr: ['print_upi_qr', flag],
  printDetails: ['print_details', flag],
};

/** A company's bank accounts, and its cash in hand. */
export class BankRepository extends PostingRepository {
  constructor(db: CompanyDatabase, hlc: Hlc, { deviceId }: { deviceId: string }, uuid?: () => string) {
    super(db, hlc, { deviceId, uuid });
  }

  static banksQuery(companyId: string): SqlQuery {
    return sql`SELECT b.*, ${raw(BANK_BALANCE_SQL)} AS bal FROM bank_accounts b
      WHERE b.company_id = ${companyId} AND b.deleted_at IS NULL ORDER BY b.name COLLATE NOCASE`;
  }

  /**
   * Doesn't read a balance, so it also fits a row selected without `bal`. `mapBanks` needs that
   * column.
   */
  static mapBank(row: Row): BankAccount {
    return {
      ...mapMeta(row),
      name: text(row, 'name'),
      bankName: text(row, 'bank_name'),
      accountNo: text(row, 'account_no'),
      ifsc: text(row, 'ifsc'),
      upiId: text(row, 'upi_id'),
      holderName: text(row, 'holder_name'),
      printUpiQr: bool(row, 'print_upi_qr'),
      printDetails: bool(row, 'print_details'),
    };
  }

  static mapBanks(rows: readonly Row[]): BankAccountRow[] {
    return rows.map((row) => ({ ...BankRepository.mapBank(row), balanceMinor: minor(row, 'bal') }));
  }

  static printFirmsQuery = printFirmsQuery;
  static mapPrintFirms = mapPrintFirms;

  static openingQuery(bankAccountId: string): SqlQuery {
    return openingLinesQuery(BankOpeningSource, bankAccountId);
  }

  static lines = mapOpeningLines;

  static mapOpening(rows: readonly Row[]): BankOpeningState {
    const { value, asOf } = mapOpeningState(rows, openings);
    // Turns the side back into a sign, the inverse of `restateOpening`: 5000 in credit becomes
    // -5000. No stored opening gives 0.
    return { amountMinor: value ? (value.side === 'cr' ? -value.amountMinor : value.amountMinor) : 0n, asOf };
  }

  /**
   * The list, the count and the kinds take the same scope, and the count takes the same filter as
   * the list, so that the count fits the list across all its pages.
   */
  static transactionsQuery(bankAccountId: string, limit: number, offset: number, filter?: BankTxnFilter): SqlQuery {
    return txnWindowQuery(bankScope(bankAccountId), limit, offset, filter);
  }

  static transactionsCountQuery(bankAccountId: string, filter?: BankTxnFilter): SqlQuery {
    return txnCountQuery(bankScope(bankAccountId), filter);
  }

  static transactionKindsQuery(bankAccountId: string): SqlQuery {
    return txnKindsQuery(bankScope(bankAccountId));
  }

  /**
   * Cash is not split into accounts here, so its scope is the whole company.
   */
  static cashTransactionsQuery(companyId: string, limit: number, offset: number, filter?: BankTxnFilter): SqlQuery {
    return txnWindowQuery(cashScope(companyId), limit, offset, filter);
  }

  static cashCountQuery(companyId: string, filter?: BankTxnFilter): SqlQuery {
    return txnCountQuery(cashScope(companyId), filter);
  }

  static cashKindsQuery(companyId: string): SqlQuery {
    return txnKindsQuery(cashScope(companyId));
  }

  static mapTransactions = mapBankTransactions;
  static mapTransactionWindow = mapBankTransactionWindow;
  static mapCount = mapRowCount;

  static mapKinds(rows: readonly Row[]): string[] {
    return rows.map((row) => text(row, 'kind'));
  }

  /**
   * Uses the line condition of the same scope as the cash transaction list, with the journal lines
   * under the alias `l`. The COALESCE gives 0 when no line matches.
   */
  static cashBalanceQuery(companyId: string): SqlQuery {
    return sql`SELECT COALESCE(SUM(l.debit_minor - l.credit_minor), 0) AS bal FROM journal_lines l
      WHERE ${cashScope(companyId).lines}`;
  }

  static mapBalance([row = {}]: readonly Row[]): bigint {
    return minor(row, 'bal');
  }

  static transferQuery(transferId: string): SqlQuery {
    return sql`SELECT * FROM cash_transfers WHERE id = ${transferId} AND deleted_at IS NULL`;
  }

  static mapTransfer([row]: readonly Row[]): CashTransfer | null {
    if (!row) return null;
    return {
      id: text(row, 'id'),
      kind: text(row, 'kind') as TransferKind,
      fromBankAccountId: str(row, 'from_bank_account_id'),
      toBankAccountId: str(row, 'to_bank_account_id'),
      amountMinor: minor(row, 'amount_minor'),
      date: day(row, 'transfer_date') ?? '',
      description: text(row, 'description'),
      revision: int(row, 'revision') ?? 1,
      amendedAt: str(row, 'amended_at'),
    };
  }

  /**
   * Creates or updates the account, then its print firms, then its opening balance, and returns
   * its id. An error in a later step undoes the earlier ones: an opening of 0.5 is refused, and a
   * new name sent with it isn't stored either.
   */
  async save({ orgId, companyId, id, fields, opening, ...print }: BankSaveInput): Promise<string> {
    const ctx = this.context();
    const owner = { orgId, companyId };
    const bankId = id ?? this.uuid();
    const values = columnsOf(columns, fields);
    await this.db.writeTransaction(async (tx) => {
      if (id == null) {
        await insertRows(tx, 'bank_accounts', [{ id: bankId, ...values, ...insertStamp(owner, ctx) }]);
      } else {
        await assertLiveRow(tx, 'bank_accounts', id);
        await updateRow(tx, 'bank_accounts', id, values, ctx);
      }
      // Must come after the row is written, because both calls read the print switches back from
      // `bank_accounts`. If the details are switched off in this save, the firms chosen for them
      // are dropped. The first call merges the form's choice with the stored one, and the second
      // applies the result.
      if (print.printFirms) {
        const firms = await editedPrintFirms(tx, companyId, bankId, print.printFirms, print.printFirmsFilled);
        await writePrintFirms(tx, owner, bankId, firms, ctx);
      }
      if (opening) await this.restateOpening(tx, orgId, companyId, bankId, opening, ctx.now);
    });
    return bankId;
  }

  /** Sets the firms on whose documents the account is printed, within the caller's transaction. */
  writePrintFirms(
    tx: DbTransaction,
    orgId: string,
    companyId: string,
    bankAccountId: string,
    firms: BankPrintFirms,
    now: string,
  ): Promise<void> {
    // Takes the firms as final, without the merge that `save` does first.
    return writePrintFirms(tx, { orgId, companyId }, bankAccountId, firms, this.context(now));
  }

  restateOpening(
    tx: DbTransaction,
    orgId: string,
    companyId: string,
    bankAccountId: string,
    { amountMinor, asOf }: BankOpeningInput,
    now: string,
  ): Promise<void> {
    // The rules take a side and an unsigned amount, so an overdrawn account becomes a credit:
    // -5000 turns into 5000 on `cr`. Zero goes to `dr`, which is how `delete` clears the opening.
    const opening =
      amountMinor < 0
        ? ({ side: 'cr', amountMinor: -amountMinor, asOf } as const)
        : ({ side: 'dr', amountMinor, asOf } as const);
    const owner = { orgId, companyId, sourceId: bankAccountId };
    return restateOpening(tx, owner, openingRules(bankAccountId), opening, this.context(now));
  }

  /** Deletes a bank account and reverses its opening balance. Refuses an account that has any other journal lines. */
  async delete(bankAccountId: string): Promise<void> {
    const ctx = this.context();
    await this.db.writeTransaction(async (tx) => {
      // Opening entries and their reversals don't count as use, since this method reverses the
      // opening that is still in force. A cancelled payment does count, because its lines stay in
      // the journal.
      const used = await tx.getOptional(
        `SELECT 1 FROM journal_lines l JOIN journal_entries e ON e.id = l.entry_id
          WHERE l.bank_account_id = ? AND e.source_type NOT IN (?, ?) LIMIT 1`,
        [bankAccountId, BankOpeningSource.opening, BankOpeningSource.reversal],
      );
      if (used) throw new BankInUseError();
      const bank = await tx.getOptional('SELECT org_id, company_id FROM bank_accounts WHERE id = ?', [bankAccountId]);
      // An unknown id ends here without an error or a write.
      if (!bank) return;
      // Zero means no opening balance, so restating it reverses the stored one and posts nothing
      // new. The date is the first ten characters of the current time, in the form `2025-04-01`.
      const noOpening = { amountMinor: 0, asOf: ctx.now.slice(0, 10) };
      await this.restateOpening(tx, text(bank, 'org_id'), text(bank, 'company_id'), bankAccountId, noOpening, ctx.now);
      const deletion = { deleted_at: ctx.now };
      await updateRow(tx, 'bank_accounts', bankAccountId, { ...deletion, print_upi_qr: 0, print_details: 0 }, ctx);
      // The print rows are marked as deleted with the same time as the account, so no firm keeps a
      // live row for it.
      const printRows = await tx.getAll(
        'SELECT id FROM bank_account_print_firms WHERE bank_account_id = ? AND deleted_at IS NULL',
        [bankAccountId],
      );
      const ids = printRows.map((row) => text(row, 'id'));
      await updateRows(tx, 'bank_account_print_firms', ids, deletion, ctx);
    });
  }
}
