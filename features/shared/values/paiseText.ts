import { mostMinor } from '@/domain/money/mostMinor';
import { paiseToRupees, rupeesToPaise } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { amountFieldText, amountOrZero } from './parseAmount';

const RUPEES = /^(-?)(\d*)(?:\.(\d{0,2})0*)?$/;

/**
 * The one reading of typed rupees, in paise; null when blank. Commas may stand anywhere. A third decimal is refused, not
 * rounded: it is a slip of the finger. So is an amount above 2^53 - 1 paise, which the database keeps only roughly. A field
 * that takes no minus refuses what is below 0 itself.
 */
export function toPaise(text: string): bigint | null | 'invalid' {
  const bare = text.trim().replaceAll(',', '');
  if (bare === '') return null;
  const [, sign = '', whole = '', decimals = ''] = RUPEES.exec(bare) ?? [];
  if (whole + decimals === '') return 'invalid';
  const paise = BigInt(whole + decimals.padEnd(Rounding.minor, '0'));
  if (paise > Number.MAX_SAFE_INTEGER) return 'invalid';
  return sign ? -paise : paise;
}

/** The same for what is put into the books, whose sums have no room for more. */
export function toBookedPaise(text: string): bigint | null | 'invalid' {
  const paise = toPaise(text);
  return typeof paise === 'bigint' && (paise > mostMinor || paise < -mostMinor) ? 'invalid' : paise;
}

/** Typed rupees in paise, rounded half up. Blank text, and text that is no number, counts as 0. */
export const countedPaise = (text: string): bigint => rupeesToPaise(amountOrZero(text));

/** Paise as their field holds them: without trailing zeros, and empty for 0. */
export const paiseText = (paise: bigint | number | null | undefined): string =>
  amountFieldText(paiseToRupees(BigInt(paise ?? 0)));

/** A typed whole number; null when blank. */
export function toInt(text: string): number | null | 'invalid' {
  const bare = text.trim();
  if (bare === '') return null;
  return /^-?\d{1,9}$/.test(bare) ? Number(bare) : 'invalid';
}
