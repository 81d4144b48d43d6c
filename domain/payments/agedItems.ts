import { smaller } from '../money/smaller';

export interface OpenItem {
  /** From when on it is owed. */
  readonly day: string;
  /** Above 0 it is owed, below 0 it is credit. */
  readonly minor: bigint;
  readonly onBill: boolean;
}

/**
 * What a party owes, each amount from its day, and the credit that stands against it. Credit waits beside a bill until
 * somebody settles the bill with it. What is owed on no bill, such as an old balance, has nothing that it could be tied
 * to: credit takes it off at once, the oldest first.
 */
export function agedItems<Item extends OpenItem>(
  items: readonly Item[],
): { readonly owed: Item[]; readonly creditMinor: bigint } {
  const owed = items.filter(({ minor }) => minor > 0n);
  let creditMinor = items.reduce((sum, { minor }) => (minor < 0n ? sum - minor : sum), 0n);
  const older = owed
    .filter(({ onBill }) => !onBill)
    .sort((a, b) => (a.day < b.day ? -1 : 1))
    .flatMap((item) => {
      const paid = smaller(item.minor, creditMinor);
      creditMinor -= paid;
      return paid < item.minor ? [{ ...item, minor: item.minor - paid }] : [];
    });
  return { owed: [...owed.filter(({ onBill }) => onBill), ...older], creditMinor };
}
