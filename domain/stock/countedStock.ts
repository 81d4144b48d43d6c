import { type Decimal, quotient } from '../money/decimal';
import { Rounding } from '../money/rounding';

/**
 * Largest rounding error of a stock movement that was stored with four decimals. One bottle of a box of 12, for
 * example, is stored as 0.0833 boxes instead of 0.083333.
 */
export const lostDigit = 0.00005;

/**
 * If an item is only sold in whole pieces, a stock of less than 0.005 base units counts as 0, unless it is half a piece
 * or more.
 */
export const stockTrace = 0.005;

/**
 * Returns the number of pieces in one base unit, e.g. 12 bottles in a box. Null if the item has no smaller unit, or if
 * one of its two units allows decimals. `decimals` holds the number of decimals of both units.
 */
export const wholePiecesIn = (factor: Decimal | null, decimals: readonly number[]): Decimal | null =>
  factor?.gt(1) && decimals.every((places) => places <= 0) ? factor : null;

/**
 * Returns the stock of an item from the sum of its movements (`net`). If the item is only sold in whole pieces,
 * rounding errors are removed.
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
