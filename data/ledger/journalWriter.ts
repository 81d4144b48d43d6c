import type { JournalLine } from '@/domain/ledger/journalLine';
import type { Hlc } from '../store/clock';
import type { DbTransaction } from '../store/database';
import { str, text } from '../store/rowReaders';
import { insertStamp } from '../store/rowStamp';
import { insertRows, sqlInt } from '../store/sql';

/** The id generator, clock, device and time with which an operation writes its rows. */
export interface WriteContext {
  readonly uuid: () => string;
  readonly hlc: Hlc;
  readonly deviceId: string;
  /** The operation's time, e.g. for `created_at` and `updated_at`. */
  readonly now: string;
}

export interface JournalLineInput {
  readonly account: string;
  /** In minor units. Either `debit` or `credit` is 0. */
  readonly debit: bigint;
  readonly credit: bigint;
  readonly partyId?: string | null;
  readonly bankAccountId?: string | null;
}

export interface JournalInput {
  readonly orgId: string;
  readonly companyId: string;
  readonly branchId: string | null;
  readonly sourceType: string;
  readonly sourceId: string;
  /** YYYY-MM-DD. */
  readonly date: string;
  readonly narration: string;
  /** Debits and credits must be equal. This is not checked here. */
  readonly lines: readonly JournalLineInput[];
}

export const journalLineInput = (line: JournalLine): JournalLineInput => ({
  account: line.accountCode,
  debit: line.debitMinor,
  credit: line.creditMinor,
  partyId: line.partyId || null,
  bankAccountId: line.bankAccountId || null,
});

/** Writes a journal entry with its lines, and returns its id. */
export async function writeJournal(tx: DbTransaction, input: JournalInput, ctx: WriteContext): Promise<string> {
  const id = ctx.uuid();
  // `ctx` may also contain `at`, the time that was given to the operation. It is left out here, so `hlc` stamps the
  // rows with the current time.
  const stamps = { hlc: ctx.hlc, now: ctx.now };
  await insertRows(tx, 'journal_entries', [
    {
      id,
      branch_id: input.branchId,
      entry_date: input.date,
      source_type: input.sourceType,
      source_id: input.sourceId,
      narration: input.narration,
      device_id: ctx.deviceId,
      ...insertStamp(input, stamps),
    },
  ]);
  const accountIds = await accountIdsOf(tx, input);
  const lines = input.lines.map((line, index) => ({
    id: ctx.uuid(),
    entry_id: id,
    line_no: index + 1,
    account_code: line.account,
    // May be null: balances are summed by account code, so the line counts even if the account is missing.
    account_id: accountIds.get(line.account) ?? null,
    party_id: line.partyId ?? null,
    bank_account_id: line.bankAccountId ?? null,
    debit_minor: sqlInt(line.debit),
    credit_minor: sqlInt(line.credit),
    ...insertStamp(input, stamps),
  }));
  await insertRows(tx, 'journal_lines', lines);
  return id;
}

async function accountIdsOf(tx: DbTransaction, { companyId, lines }: JournalInput) {
  const codes = [...new Set(lines.map((line) => line.account))];
  if (codes.length === 0) return new Map<string, string | null>();
  const rows = await tx.getAll(
    `SELECT code, id FROM accounts
      WHERE company_id = ? AND code IN (${codes.map(() => '?').join(', ')}) AND deleted_at IS NULL`,
    [companyId, ...codes],
  );
  return new Map(rows.map((row) => [text(row, 'code'), str(row, 'id')]));
}
