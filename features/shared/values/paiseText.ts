import { mostMinor } from '@/domain/money/mostMinor';
import { paiseToRupees, rupeesToPaise } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { amountFieldText, amountOrZero, ungrouped } from './parseAmount';

const RUPEES = /^(-?)(\d*)(?:\.(\d{0,2})0*)?$/;

/**
 * Converts typed rupees to paise. Returns null for blank text. Accepts negative amounts, but refuses fractions of a
 * paisa as typing errors.
 */
export function toPaise(text: string): bigint | null | 'invalid' {
  const bare = ungrouped(text);
  if (bare === '') return null;
  const [, sign = '', whole = '', decimals = ''] = RUPEES.exec(bare) ?? [];
  if (whole + decimals === '') return 'invalid';
  const paise = BigInt(whole + decimals.padEnd(Rounding.minor, '0'));
  if (paise > Number.MAX_SAFE_INTEGER) return 'invalid';
  return sign ? -paise : paise;
}

/**
 * Like `toPaise`, but for amounts that are posted. It refuses amounts beyond `mostMinor`, so that sums of amounts can't
 * overflow.
 */
export function toBookedPaise(text: string): bigint | null | 'invalid' {
  const paise = toPaise(text);
  return typeof paise === 'bigint' && (paise > mostMinor || paise < -mostMinor) ? 'invalid' : paise;
}

/** Converts typed rupees to paise, rounded half up. Blank or invalid text counts as 0. */
export const countedPaise = (text: string): bigint => rupeesToPaise(amountOrZero(text));

/** Paise as their input box shows them: in rupees without trailing zeros, or empty for 0. */
export const paiseText = (paise: bigint | number | null | undefined): string =>
  amountFieldText(paiseToRupees(BigInt(paise ?? 0)));

/** Reads a typed whole number. Returns null if the text is blank. */
export function toInt(text: string): number | null | 'invalid' {
  const bare = text.trim();
  if (bare === '') return null;
  return /^-?\d{1,9}$/.test(bare) ? Number(bare) : 'invalid';
}
