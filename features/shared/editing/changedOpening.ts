import { changedColumns } from '@/core/forms/changedColumns';

interface Opening {
  readonly amountMinor: bigint | number;
}

const isNone = ({ amountMinor }: Opening) => Number(amountMinor) === 0;

/**
 * The opening balance to write, or null if the user has not changed it. Another device may have changed the stored
 * balance since the form was filled, and writing the unchanged one would undo that. `filled` is the balance that the
 * form was filled with, or null for a new record.
 */
export function changedOpening<Typed extends Opening>(filled: Typed | null, typed: Typed): Typed | null {
  if (filled === null) return typed;
  // Without an amount, the date and the side mean nothing.
  if (isNone(filled) && isNone(typed)) return null;
  return Object.keys(changedColumns(filled, typed)).length > 0 ? typed : null;
}
