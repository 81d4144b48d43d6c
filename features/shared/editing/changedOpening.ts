import { changedColumns } from '@/core/forms/changedColumns';

interface Opening {
  readonly amountMinor: bigint | number;
}

const isNone = ({ amountMinor }: Opening) => Number(amountMinor) === 0;

/**
 * The opening balance to restate, or null where its user left it alone: one that was set on another device since the form
 * was filled would be taken back in the ledger. `filled` is null for a new record.
 */
export function changedOpening<Typed extends Opening>(filled: Typed | null, typed: Typed): Typed | null {
  if (filled === null) return typed;
  // Without an amount, its date and its side say nothing.
  if (isNone(filled) && isNone(typed)) return null;
  return Object.keys(changedColumns(filled, typed)).length > 0 ? typed : null;
}
