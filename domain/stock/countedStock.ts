import { type Decimal, quotient } from '../money/decimal';
import { Rounding } from '../money/rounding';

/** The most by which a piece of a box missed its part of it while it was stored to four places. */
export const lostDigit = 0.00005;

/** Less than anybody types of a unit that is counted whole: 0.42 boxes once stood for five bottles, and left this behind. */
export const stockTrace = 0.005;

/**
 * Pieces in one base unit, given the decimals of both units. Null where parts of a piece are sold, and where the base unit is
 * itself weighed or measured: of a quintal that is two bags, 24 kg are goods.
 */
export const wholePiecesIn = (factor: Decimal | null, decimals: readonly number[]): Decimal | null =>
  factor?.gt(1) && decimals.every((places) => places <= 0) ? factor : null;

/**
 * Stock as it counts, of so many movements. Where only whole pieces of the base unit are sold, what earlier ones may have lost
 * is given back, or the last bottle of a box could not be sold; and a trace of a piece is no goods.
 */
export function countedStock(net: Decimal, moves: number, pieces: Decimal | null): Decimal {
  if (pieces?.gt(1) && !net.isInteger()) {
    const whole = quotient(Rounding.round(net.times(pieces), 0), pieces);
    if (
      (whole.isZero() && net.abs().lt(stockTrace)) ||
      net
        .minus(whole)
        .abs()
        .lte(lostDigit * moves)
    )
      return Rounding.round(whole, Rounding.line);
  }
  return Rounding.round(net, Rounding.line);
}
