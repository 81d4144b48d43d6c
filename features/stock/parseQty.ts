import type { Decimal } from '@/domain/money/decimal';
import { plainDecimal } from '@/domain/money/plainDecimal';

/**
 * Parses a quantity: digits with an optional fraction. Returns null for a text with a sign or a comma, since "1,5" may
 * mean one and a half.
 */
export function parseQty(text: string): Decimal | null {
  const qty = plainDecimal(text);
  return qty?.isNegative() ? null : qty;
}
