import { Decimal, quotient } from '../money/decimal';
import { Rounding } from '../money/rounding';

/** Maximum number of decimals of a quantity that is typed or shown. */
const maxDecimals = 4;

/** Decimals of a quantity in base units. With only 4, the 144 pieces of a box would not add up to the box. */
const basePlaces = 8;

function toSecondary(baseQty: Decimal, factor: Decimal): Decimal {
  return Rounding.round(baseQty.times(factor), maxDecimals);
}

/** Converts a quantity to base units. A factor of 0 or less means that the item has no secondary unit. */
function toBase(secondaryQty: Decimal, factor: Decimal): Decimal {
  return factor.lte(0) ? Rounding.round(secondaryQty, basePlaces) : quotient(secondaryQty, factor, basePlaces);
}

/**
 * Converts a quantity in base units to whole pieces, e.g. 0.5833 boxes of 12 to 7 pieces. Null if it is not a whole
 * number of pieces.
 */
function wholePieces(baseQty: Decimal, factor: Decimal): Decimal | null {
  const pieces = Rounding.round(baseQty.times(factor), 0);
  return quotient(pieces, factor, maxDecimals).eq(Rounding.round(baseQty, maxDecimals)) ? pieces : null;
}

function roundQuantity(qty: Decimal, decimals: number): Decimal {
  return Rounding.round(qty, Math.min(Math.max(Math.trunc(decimals), 0), maxDecimals));
}

const one = new Decimal(1);

/** Line units in one base unit. A line without a factor, or with a factor of 0, is counted in base units. */
export const factorOrOne = (factor: Decimal | null | undefined): Decimal => (factor?.gt(0) ? factor : one);

/**
 * The inverse of a factor: 12 pieces per box are 0.0833 boxes per piece. With only a few digits, a box of 999 pieces
 * would not cost exactly 999 times as much as a piece.
 */
const inverse = (factor: Decimal): Decimal => one.div(factor).toSignificantDigits(factor.lt(1) ? 12 : 20);

/** `factor` is the number of secondary units in one base unit: 50 for a bag of 50 kg. Stock is kept in base units. */
export const UnitConversion = { basePlaces, toSecondary, toBase, wholePieces, roundQuantity, inverse } as const;
