import { Rounding } from '@/domain/money/rounding';
import { readAmount } from '../shared/values/parseAmount';

/** Typed rupees in paise; null for what is blank or no number. A third decimal is rounded, halves away from zero. */
export function amountMinorOf(text: string): bigint | null {
  const amount = readAmount(text);
  return amount && Rounding.toMinor(amount, Rounding.minor);
}
