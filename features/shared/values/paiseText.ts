import { Rounding } from '@/domain/money/rounding';
import { amountFieldText, parseAmount } from './parseAmount';

/** Typed rupees as paise; null when blank. A third decimal is refused, not rounded: it is a slip of the finger. */
export function toPaise(text: string): bigint | null | 'invalid' {
  const amount = parseAmount(text);
  if (amount === null || amount === 'invalid') return amount;
  return amount.decimalPlaces() > Rounding.minor ? 'invalid' : BigInt(amount.toFixed(Rounding.minor).replace('.', ''));
}

/** As `toPaise`, for a column or a setting: these keep an amount above 2^53 - 1 paise only roughly. */
export function toStorablePaise(text: string): bigint | null | 'invalid' {
  const paise = toPaise(text);
  return typeof paise === 'bigint' && paise > Number.MAX_SAFE_INTEGER ? 'invalid' : paise;
}

/** Paise as their field holds them: without trailing zeros, and empty for 0. */
export const paiseText = (paise: bigint | number | null | undefined): string =>
  amountFieldText(Rounding.fromMinor(BigInt(paise ?? 0), Rounding.minor));

/** A typed whole number; null when blank. */
export function toInt(text: string): number | null | 'invalid' {
  const bare = text.trim();
  if (bare === '') return null;
  return /^-?\d{1,9}$/.test(bare) ? Number(bare) : 'invalid';
}
