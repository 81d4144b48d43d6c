import { JournalLine } from '@/domain/ledger/journalLine';
import { AccountOpening, type AccountSide, type OpeningValue } from '@/domain/ledger/openingBalance';
import type { DbTransaction, Row } from '../store/database';
import { minor, text } from '../store/rowReaders';
import type { RowOwner } from '../store/rowStamp';
import { type SqlQuery, sql } from '../store/sql';
import { journalLineInput, type WriteContext, writeJournal } from './journalWriter';

/** Journal source types of opening balances. The source id is the record that has the balance, e.g. a party. */
interface OpeningSource {
  readonly opening: string;
  readonly reversal: string;
}

/** How a kind of record, such as parties or bank accounts, posts its opening balance. */
export interface OpeningRules<Side> {
  readonly source: OpeningSource;
  current(lines: readonly JournalLine[]): OpeningValue<Side> | null;
  posting(side: Side, amountMinor: bigint | number): JournalLine[];
  reversal(lines: readonly JournalLine[]): JournalLine[];
}

/** Rules for the opening balance of a ledger account. */
export function accountOpeningRules(source: OpeningSource, accountCode: string): OpeningRules<AccountSide> {
  return {
    source,
    current: (lines) => AccountOpening.current(lines, accountCode),
    posting: (side, amountMinor) => AccountOpening.posting(accountCode, side, amountMinor),
    reversal: AccountOpening.reversal,
  };
}

export interface OpeningInput<Side> {
  readonly side: Side;
  /** An integer, 0 or more. */
  readonly amountMinor: bigint | number;
  /** YYYY-MM-DD. */
  readonly asOf: string;
}

export interface OpeningState<Side> {
  readonly value: OpeningValue<Side> | null;
  /** The date of the current opening balance. Null if there is none. */
  readonly asOf: string | null;
}

/** All journal lines that were ever posted for a record's opening balance, the oldest first. */
export function openingLinesQuery({ opening, reversal }: OpeningSource, sourceId: string): SqlQuery {
  return sql`SELECT l.account_code, l.party_id, l.debit_minor, l.credit_minor, e.entry_date, e.source_type
    FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
    WHERE e.source_type IN (${opening}, ${reversal}) AND e.source_id = ${sourceId} ORDER BY e.hlc, l.line_no`;
}

export function mapOpeningLines(rows: readonly Row[]): JournalLine[] {
  return rows.map(
    (row) =>
      new JournalLine({
        accountCode: text(row, 'account_code'),
        partyId: text(row, 'party_id'),
        debitMinor: minor(row, 'debit_minor'),
        creditMinor: minor(row, 'credit_minor'),
      }),
  );
}

export function mapOpeningState<Side>(
  rows: readonly Row[],
  { source, current }: Pick<OpeningRules<Side>, 'source' | 'current'>,
): OpeningState<Side> {
  const value = current(mapOpeningLines(rows));
  const latest = value && rows.filter((row) => row.source_type === source.opening).at(-1);
  return { value, asOf: latest ? text(latest, 'entry_date') : null };
}

interface OpeningOwner extends RowOwner {
  /** The record that has the opening balance. */
  readonly sourceId: string;
}

/**
 * Changes a record's opening balance. Journal lines are never edited: one entry reverses the current balance, another
 * posts the new one. Writes nothing if the balance is unchanged.
 */
export async function restateOpening<Side>(
  tx: DbTransaction,
  { sourceId, ...owner }: OpeningOwner,
  rules: OpeningRules<Side>,
  { side, amountMinor, asOf }: OpeningInput<Side>,
  ctx: WriteContext,
): Promise<void> {
  const query = openingLinesQuery(rules.source, sourceId);
  const rows = await tx.getAll(query.sql, query.params);
  const state = mapOpeningState(rows, rules);
  const unchanged = state.value
    ? state.value.side === side && Number(state.value.amountMinor) === Number(amountMinor) && state.asOf === asOf
    : Number(amountMinor) === 0;
  if (unchanged) return;

  // Computed before anything is written, since `posting` throws for an invalid amount.
  const posting = rules.posting(side, amountMinor);
  const write = async (sourceType: string, date: string, narration: string, lines: readonly JournalLine[]) => {
    if (lines.length === 0) return;
    const entry = { ...owner, branchId: null, sourceType, sourceId, date, narration };
    await writeJournal(tx, { ...entry, lines: lines.map(journalLineInput) }, ctx);
  };
  const { source } = rules;
  await write(
    source.reversal,
    state.asOf ?? asOf,
    'Reversal of opening balance',
    rules.reversal(mapOpeningLines(rows)),
  );
  await write(source.opening, asOf, 'Opening balance', posting);
}
