import { Decimal, quotient } from '../money/decimal';
import { Rounding } from '../money/rounding';

/** The most decimals that a quantity keeps. */
const maxDecimals = 4;

/** Of a quantity in base units. To four places, 144 pieces would never add up to their box. */
const basePlaces = 8;

function toSecondary(baseQty: Decimal, factor: Decimal): Decimal {
  return Rounding.round(baseQty.times(factor), maxDecimals);
}

/** A factor of 0 or less stands for "no second unit". */
function toBase(secondaryQty: Decimal, factor: Decimal): Decimal {
  return factor.lte(0) ? Rounding.round(secondaryQty, basePlaces) : quotient(secondaryQty, factor, basePlaces);
}

/** What is left of an opened box, counted in pieces: 0.5833 boxes are seven. Null for what is no whole number of them. */
function wholePieces(baseQty: Decimal, factor: Decimal): Decimal | null {
  const pieces = Rounding.round(baseQty.times(factor), 0);
  return quotient(pieces, factor, maxDecimals).eq(Rounding.round(baseQty, maxDecimals)) ? pieces : null;
}

function roundQuantity(qty: Decimal, decimals: number): Decimal {
  return Rounding.round(qty, Math.min(Math.max(Math.trunc(decimals), 0), maxDecimals));
}

const one = new Decimal(1);

/** The units of a line in one base unit. A line without a factor, or with 0, counts in base units. */
export const factorOrOne = (factor: Decimal | null | undefined): Decimal => (factor?.gt(0) ? factor : one);

/** The factor between the same units from the other side. With fewer digits a box of 999 would not cost 999 times its piece. */
const turned = (factor: Decimal): Decimal => one.div(factor).toSignificantDigits(factor.lt(1) ? 12 : 20);

/** The factor is the number of secondary units in one base unit: 50 for a bag of 50 kg. Stock is kept in base units. */
export const UnitConversion = { basePlaces, toSecondary, toBase, wholePieces, roundQuantity, turned } as const;
