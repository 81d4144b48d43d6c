import { Decimal, quotient, zero } from '../money/decimal';
import { plainDecimal } from '../money/plainDecimal';
import { Rounding } from '../money/rounding';

const one = new Decimal(1);

interface Factors {
  /** Line units per base unit. */
  unit: Decimal;
  /** Secondary units per base unit. If above 1, the item has one serial number for each secondary unit. */
  item: Decimal;
}

function readFactors(unitFactor: string, itemFactor: string | null): Factors {
  const unit = plainDecimal(unitFactor) ?? zero;
  const item = plainDecimal(itemFactor ?? '') ?? zero;
  return { unit: unit.gt(0) ? unit : one, item: item.gt(1) ? item : one };
}

const serialsIn = (qty: string, { unit, item }: Factors): Decimal =>
  quotient((plainDecimal(qty) ?? zero).times(item), unit, Rounding.line);

/** How many serial numbers a line can have, given its quantity and free quantity. */
export function serialCapacity(
  qty: string,
  freeQty: string,
  unitFactor = '1',
  itemFactor: string | null = null,
): string {
  const factors = readFactors(unitFactor, itemFactor);
  return serialsIn(qty, factors).plus(serialsIn(freeQty, factors)).toString();
}

/**
 * Whether a line can have `count` serial numbers. If not, the returned `qty` is the quantity that the line needs for
 * these numbers, in the line's unit.
 */
export function serialCount(
  qty: string,
  freeQty: string,
  count: number,
  unitFactor = '1',
  itemFactor: string | null = null,
): { fits: boolean; qty: string } {
  const factors = readFactors(unitFactor, itemFactor);
  const serials = Math.max(Math.trunc(count), 0);
  const free = serialsIn(freeQty, factors);
  if (serialsIn(qty, factors).plus(free).gte(serials)) return { fits: true, qty: qty.trim() || '0' };
  const needed = quotient(new Decimal(serials).minus(free).times(factors.unit), factors.item);
  return { fits: false, qty: needed.toDecimalPlaces(Rounding.line, Decimal.ROUND_UP).toString() };
}
