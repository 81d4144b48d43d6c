import type { UnitChoice } from '@/data/items/itemLookups';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';

/** 25, 2.5 or 0.1235. */
export const transferQty = (qty: Decimal): string => Rounding.round(qty, Rounding.line).toString();

/** Five bottles, and not the 5.0004 of them that 0.4167 boxes would be. */
export function transferStockIn(stock: Decimal, unit: string, units: UnitChoice | null): Decimal {
  if (unit !== units?.secondary) return stock;
  const factor = toDecimal(units.factor);
  return UnitConversion.wholePieces(stock, factor) ?? UnitConversion.toSecondary(stock, factor);
}

/** "25 KGS", or the bare number for an item without a unit. */
export const transferQtyIn = (qty: Decimal, unit: string): string => `${transferQty(qty)} ${unit}`.trim();
