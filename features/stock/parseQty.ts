import type { Decimal } from '@/domain/money/decimal';
import { readAmount } from '../shared/values/parseAmount';

/** Reads a typed quantity or MRP. Returns null for blank, negative or invalid text. */
export function parseQty(text: string): Decimal | null {
  const qty = readAmount(text);
  return qty?.isNegative() ? null : qty;
}
