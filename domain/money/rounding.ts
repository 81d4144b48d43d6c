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
  /** Decimals of a line's values, e.g. its taxes and its quantity. */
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
