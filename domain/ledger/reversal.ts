import { JournalLine, sortedLines } from './journalLine';

type Holder = Pick<JournalLine, 'accountCode'> & Partial<Pick<JournalLine, 'partyId' | 'bankAccountId'>>;

/**
 * Returns lines that reverse the totals of the given lines. Pass earlier reversals as well, so that no amount is
 * reversed twice.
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
