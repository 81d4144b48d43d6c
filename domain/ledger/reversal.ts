import { JournalLine, sortedLines } from './journalLine';

type Holder = Pick<JournalLine, 'accountCode'> & Partial<Pick<JournalLine, 'partyId' | 'bankAccountId'>>;

/**
 * The lines that bring everything posted so far back to zero, netted by whatever `holderOf` keeps of a line. Given
 * earlier reversals too, it never takes the same amount back twice.
 */
export function reversal(
  lines: readonly JournalLine[],
  holderOf: (line: JournalLine) => Holder = ({ accountCode, partyId, bankAccountId }) => ({
    accountCode,
    partyId,
    bankAccountId,
  }),
): JournalLine[] {
  const nets = new Map<string, { holder: Holder; net: bigint }>();
  for (const line of lines) {
    const holder = holderOf(line);
    const key = JSON.stringify(holder);
    nets.set(key, { holder, net: (nets.get(key)?.net ?? 0n) + line.debitMinor - line.creditMinor });
  }
  return sortedLines(
    [...nets.values()]
      .filter(({ net }) => net !== 0n)
      .map(
        ({ holder, net }) =>
          new JournalLine({ ...holder, ...(net > 0n ? { creditMinor: net } : { debitMinor: -net }) }),
      ),
  );
}
