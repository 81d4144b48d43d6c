import type { UnitChoice } from '@/data/items/itemLookups';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { largerFirst } from '../../shared/values/quantities';

/** A quantity with at most four decimals, e.g. 25, 2.5 or 0.1235. */
export const transferQty = (qty: Decimal): string => Rounding.round(qty, Rounding.line).toString();

/** A quantity with its unit, e.g. "25 KGS". */
export const transferQtyIn = (qty: Decimal, unit: string): string => `${transferQty(qty)} ${unit}`.trim();

/**
 * A godown's stock in the requested unit, or in the smaller one if that is easier to read, e.g. 5 bottles instead of
 * 0.4167 boxes.
 */
export function transferStock(stock: Decimal, unit: string, units: UnitChoice | null): string {
  if (!units) return transferQtyIn(stock, unit);
  const factor = toDecimal(units.factor);
  const { base: larger, secondary: smaller } = largerFirst(units);
  const asked = unit === units.base ? stock : UnitConversion.toSecondary(stock, factor);
  const pieces = smaller === units.base ? stock : UnitConversion.wholePieces(stock, factor);
  if (unit === larger && (!pieces || asked.decimalPlaces() <= Rounding.minor)) return transferQtyIn(asked, unit);
  return transferQtyIn(pieces ?? asked, smaller);
}
