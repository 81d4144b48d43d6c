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
  /** Decimals of line amounts: values, taxable values, taxes, and shares of an amount that is spread over lines. */
  line: 4,
  /** Decimals of a document's totals. */
  minor: 2,
  whole: 0,
  rate: 6,
  round,
  fixed: fixedString,
  toMinor,
  fromMinor,
} as const;
