import { Decimal, fixedString, unsignedZero } from './decimal';

function round(value: Decimal, places: number): Decimal {
  return unsignedZero(value.toDecimalPlaces(places));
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
