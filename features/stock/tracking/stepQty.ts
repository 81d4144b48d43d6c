import { zero } from '@/domain/money/decimal';
import { parseQty } from '../parseQty';

/** A typed quantity, one more or less. What is no quantity counts as nothing, and nothing is left blank. */
export function stepQty(text: string, step: 1 | -1): string {
  const qty = (parseQty(text) ?? zero).plus(step);
  return qty.gt(0) ? qty.toString() : '';
}
