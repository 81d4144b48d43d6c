import { type Decimal, sum } from '../money/decimal';
import { Rounding } from '../money/rounding';

interface Counted {
  readonly qty: Decimal;
  readonly unit: string;
}

const inAll = (goods: readonly Counted[]) => Rounding.round(sum(goods.map(({ qty }) => qty)), Rounding.line).toFixed();

/** Goods in all: one sum where they share a unit, else each unit's own, since kilos and boxes have no sum. */
export function totalQuantity(goods: readonly Counted[]): string {
  const units = Map.groupBy(goods, ({ unit }) => unit.trim());
  if (units.size <= 1) return inAll(goods);
  return Array.from(units, ([unit, same]) => `${inAll(same)} ${unit}`.trim()).join(', ');
}
