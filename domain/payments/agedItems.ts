import { smaller } from '../money/smaller';

export interface OpenItem {
  /** The day from which the item's age is counted, e.g. the due date of a bill. */
  readonly day: string;
  /** Above 0 for a debt, below 0 for a credit. */
  readonly minor: bigint;
  readonly onBill: boolean;
}

/**
 * Splits a party's open items into debts and remaining credit. Credit only reduces debts without a bill, since users
 * link credit to bills themselves.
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
