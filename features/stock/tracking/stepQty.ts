import { zero } from '@/domain/money/decimal';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { parseQty } from '../parseQty';

/**
 * Adds 1 to a typed quantity or subtracts 1. A result of 0 or less gives a blank text. Invalid text stays as it is, so
 * that it is refused: 2,5 must not become 1.
 */
export function stepQty(text: string, step: 1 | -1): string {
  if (text.trim() !== '' && !plainDecimal(text)) return text;
  const qty = (parseQty(text) ?? zero).plus(step);
  return qty.gt(0) ? qty.toString() : '';
}
