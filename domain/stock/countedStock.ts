import { type Decimal, quotient } from '../money/decimal';
import { Rounding } from '../money/rounding';

/**
 * Largest rounding error of a stock movement that was stored with four decimals. One bottle of a box of 12, for
 * example, is stored as 0.0833 boxes instead of 0.083333.
 */
export const lostDigit = 0.00005;

/**
 * Stock below this counts as 0 if the item is only sold in whole pieces. Such remainders come from quantities with two
 * decimals: five bottles of a box of 12 were once entered as 0.42 boxes.
 */
export const stockTrace = 0.005;

/**
 * Number of pieces in one base unit, if the item is only sold in whole pieces. `decimals` lists the decimals that its
 * two units allow. Returns null if one of the units allows parts: 0.24 of a quintal is then real stock, and no rounding
 * error.
 */
export const wholePiecesIn = (factor: Decimal | null, decimals: readonly number[]): Decimal | null =>
  factor?.gt(1) && decimals.every((places) => places <= 0) ? factor : null;

/**
 * Stock of an item, from the net quantity of its movements. If only whole pieces are sold, the rounding errors of
 * former movements are corrected: otherwise the last bottle of a box could not be sold, and a sold-out box would keep a
 * trace of stock.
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
