import type { Decimal } from '@/domain/money/decimal';
import { plainDecimal } from '@/domain/money/plainDecimal';

/** Digits with or without a fraction. A sign or a comma makes it no quantity: "1,5" may mean one and a half. */
export function parseQty(text: string): Decimal | null {
  const qty = plainDecimal(text);
  return qty?.isNegative() ? null : qty;
}
