import { zero } from '@/domain/money/decimal';
import { parseQty } from '../parseQty';

/** Adds 1 to a typed quantity or subtracts 1. Invalid text counts as 0. A result of 0 or less gives a blank text. */
export function stepQty(text: string, step: 1 | -1): string {
  const qty = (parseQty(text) ?? zero).plus(step);
  return qty.gt(0) ? qty.toString() : '';
}
