import { Decimal as BaseDecimal } from 'decimal.js';

/** The one decimal type of the app. Every other file takes it from here, so that no result is rounded by other rules. */
export const Decimal = BaseDecimal.clone({
  precision: 40,
  rounding: BaseDecimal.ROUND_HALF_UP,
  toExpNeg: -30,
  toExpPos: 40,
  defaults: true,
});
export type Decimal = BaseDecimal;

export const zero = new Decimal(0);

export function sum(values: readonly Decimal[]): Decimal {
  return values.reduce((total, value) => total.plus(value), zero);
}

// The library alone would also read "0x10", "1_000", "NaN" and "Infinity", and one NaN spoils every sum it enters.
const decimalText = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

export function toDecimal(value: Decimal | string): Decimal {
  if (typeof value !== 'string') return value;
  if (!decimalText.test(value)) throw new Error(`[DecimalError] Invalid argument: ${value}`);
  return new Decimal(value);
}

/** Text with exactly `places` decimals. It is rounded first, since "-0.00" would print for -0.004 otherwise. */
export function fixedString(value: Decimal, places: number): string {
  return value.toDecimalPlaces(places).toFixed(places);
}

/** Zero without the sign of what was rounded away: JSON would carry it on as "-0". */
export function unsignedZero(value: Decimal): Decimal {
  return value.isZero() ? value.abs() : value;
}

const quotientPlaces = 10;

/**
 * The division of every tax and share: 40 digits, then 10 decimals, then `places`. Stored amounts were rounded in these
 * steps, so rounding once would miss some of them in the last digit.
 */
export function quotient(dividend: Decimal, divisor: Decimal | number, places = quotientPlaces): Decimal {
  const raw = dividend.div(divisor).toDecimalPlaces(quotientPlaces);
  return unsignedZero(places < quotientPlaces ? raw.toDecimalPlaces(places) : raw);
}
