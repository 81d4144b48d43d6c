import { compareText } from '../shared/compareText';

type JournalLineFields = {
  accountCode: string;
  partyId?: string;
  bankAccountId?: string;
  debitMinor?: bigint;
  creditMinor?: bigint;
};

/**
 * One debit or credit of a journal entry, in minor units of the base currency. An empty party or bank account id means
 * none.
 */
export class JournalLine {
  readonly accountCode: string;
  readonly partyId: string;
  readonly bankAccountId: string;
  readonly debitMinor: bigint;
  readonly creditMinor: bigint;

  constructor({ accountCode, partyId = '', bankAccountId = '', debitMinor = 0n, creditMinor = 0n }: JournalLineFields) {
    this.accountCode = accountCode;
    this.partyId = partyId;
    this.bankAccountId = bankAccountId;
    this.debitMinor = debitMinor;
    this.creditMinor = creditMinor;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof JournalLine &&
      this.accountCode === other.accountCode &&
      this.partyId === other.partyId &&
      this.bankAccountId === other.bankAccountId &&
      this.debitMinor === other.debitMinor &&
      this.creditMinor === other.creditMinor
    );
  }

  toString(): string {
    return `JournalLine(${this.accountCode}, party=${this.partyId}, bank=${this.bankAccountId}, dr=${this.debitMinor}, cr=${this.creditMinor})`;
  }
}

const compareAmounts = (a: bigint, b: bigint) => (a < b ? -1 : a > b ? 1 : 0);

/** Sorts lines in the order in which they are stored and compared. */
export function sortedLines(lines: readonly JournalLine[]): JournalLine[] {
  return [...lines].sort(
    (a, b) =>
      compareText(a.accountCode, b.accountCode) ||
      compareText(a.partyId, b.partyId) ||
      compareText(a.bankAccountId, b.bankAccountId) ||
      compareAmounts(a.debitMinor, b.debitMinor) ||
      compareAmounts(a.creditMinor, b.creditMinor),
  );
}
