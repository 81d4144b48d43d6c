import { type Decimal, sum } from '../money/decimal';

interface Counted {
  readonly qty: Decimal;
  readonly unit: string;
}

/** The goods of a bill in all: one sum where they share a unit, else each unit's own, since kilos and boxes have no sum. */
export function totalQuantity(goods: readonly Counted[]): string {
  const units = Map.groupBy(goods, ({ unit }) => unit.trim());
  const counted = Array.from(units, ([unit, same]) => `${sum(same.map(({ qty }) => qty)).toFixed()} ${unit}`.trim());
  return units.size > 1 ? counted.join(', ') : sum(goods.map(({ qty }) => qty)).toFixed();
}
