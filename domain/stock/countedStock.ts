import { type Decimal, quotient } from '../money/decimal';
import { Rounding } from '../money/rounding';

/**
 * Largest rounding error of a stock movement that was stored with four decimals. One bottle of a box of 12, for
 * example, is stored as 0.0833 boxes instead of 0.083333.
 */
export const lostDigit = 0.00005;

/**
 * If an item is only sold in whole pieces, stock below this counts as 0, unless it is at least half a piece. Such
 * remainders come from quantities with two decimals: five bottles of a box of 12 were once entered as 0.42 boxes.
 */
export const stockTrace = 0.005;

/**
 * Returns the number of pieces in one base unit if the item is only sold in whole pieces, else null. `decimals` has the
 * number of decimals that each of the item's two units allows. If a unit allows decimals, 0.24 quintals are real stock
 * and no rounding error.
 */
export const wholePiecesIn = (factor: Decimal | null, decimals: readonly number[]): Decimal | null =>
  factor?.gt(1) && decimals.every((places) => places <= 0) ? factor : null;

/**
 * Returns the stock of an item. `net` is the sum of its movements. If the item is only sold in whole pieces, rounding
 * errors of the movements are removed. Otherwise a box of 12 bottles that were sold one by one would leave 0.0004 boxes
 * in stock.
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
