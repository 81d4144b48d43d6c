import { Decimal, fixedString } from './decimal';

function round(value: Decimal, places: number): Decimal {
  const rounded = value.toDecimalPlaces(places);
  // A zero that keeps the sign of what was rounded away would reach JSON as "-0".
  return rounded.isZero() ? rounded.abs() : rounded;
}

function toMinor(value: Decimal, places: number): bigint {
  return BigInt(fixedString(value, places).replace('.', ''));
}

function fromMinor(minor: bigint, places: number): Decimal {
  return new Decimal(`${minor}e-${places}`);
}

export const Rounding = {
  /** Line values, taxable values, taxes of a line, shares of a spread amount. */
  line: 4,
  /** Totals of a document. */
  minor: 2,
  whole: 0,
  rate: 6,
  round,
  fixed: fixedString,
  toMinor,
  fromMinor,
} as const;
