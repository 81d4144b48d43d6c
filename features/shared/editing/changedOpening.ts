import { changedColumns } from '@/core/forms/changedColumns';

interface Opening {
  readonly amountMinor: bigint | number;
}

const isNone = ({ amountMinor }: Opening) => Number(amountMinor) === 0;

/**
 * The opening balance to write, or null if the user has not changed it: writing it again could undo another device's
 * change.
 */
export function changedOpening<Typed extends Opening>(filled: Typed | null, typed: Typed): Typed | null {
  if (filled === null) return typed;
  // Without an amount, the date and the side mean nothing.
  if (isNone(filled) && isNone(typed)) return null;
  return Object.keys(changedColumns(filled, typed)).length > 0 ? typed : null;
}
