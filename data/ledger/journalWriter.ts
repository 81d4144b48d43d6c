import type { JournalLine } from '@/domain/ledger/journalLine';
import type { Hlc } from '../store/clock';
import type { DbTransaction } from '../store/database';
import { str, text } from '../store/rowReaders';
import { insertStamp } from '../store/rowStamp';
import { insertRows, sqlInt } from '../store/sql';

/** What the shared writers need to stamp rows. */
export interface WriteContext {
  readonly uuid: () => string;
  readonly hlc: Hlc;
  readonly deviceId: string;
  /** The time of the operation, as rows hold it. */
  readonly now: string;
}

export interface JournalLineInput {
  readonly account: string;
  /** In minor units, like `credit`; one of the two is 0. */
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
  /** Balanced by whoever built them. */
  readonly lines: readonly JournalLineInput[];
}

export const journalLineInput = (line: JournalLine): JournalLineInput => ({
  account: line.accountCode,
  debit: line.debitMinor,
  credit: line.creditMinor,
  partyId: line.partyId || null,
  bankAccountId: line.bankAccountId || null,
});

/** Writes one entry with its lines and gives its id. */
export async function writeJournal(tx: DbTransaction, input: JournalInput, ctx: WriteContext): Promise<string> {
  const id = ctx.uuid();
  // Stamped by the clock, also when the operation was given a time of its own.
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
    // Balances are summed by code, so a line whose account is not on file still counts.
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
