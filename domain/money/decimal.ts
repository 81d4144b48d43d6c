import { Decimal as BaseDecimal } from 'decimal.js';

/**
 * The only decimal type of the app. Always import it from here: a `Decimal` of the library itself rounds to 20 digits
 * instead of 40.
 */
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

// The library would also accept "0x10", "1_000", "NaN" and "Infinity", and a single NaN makes every sum NaN.
const decimalText = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

export function toDecimal(value: Decimal | string): Decimal {
  if (typeof value !== 'string') return value;
  if (!decimalText.test(value)) throw new Error(`[DecimalError] Invalid argument: ${value}`);
  return new Decimal(value);
}

/** Text with exactly `places` decimals. The value is rounded first: -0.004 would otherwise print as "-0.00". */
export function fixedString(value: Decimal, places: number): string {
  return value.toDecimalPlaces(places).toFixed(places);
}

/** Turns -0 into 0. Rounding a small negative value gives -0, which JSON would write as "-0". */
export function unsignedZero(value: Decimal): Decimal {
  return value.isZero() ? value.abs() : value;
}

const quotientPlaces = 10;

/**
 * The division for all taxes and shares. It rounds in steps: to 40 digits, then to 10 decimals, then to `places`.
 * Stored amounts were rounded in the same steps, and rounding only once could give another last digit.
 */
export function quotient(dividend: Decimal, divisor: Decimal | number, places = quotientPlaces): Decimal {
  const raw = dividend.div(divisor).toDecimalPlaces(quotientPlaces);
  return unsignedZero(places < quotientPlaces ? raw.toDecimalPlaces(places) : raw);
}
