import { type Decimal, sum } from '../money/decimal';
import { Rounding } from '../money/rounding';

interface Counted {
  readonly qty: Decimal;
  readonly unit: string;
}

const totalText = (goods: readonly Counted[]) =>
  Rounding.round(sum(goods.map(({ qty }) => qty)), Rounding.line).toFixed();

/**
 * The total quantity as text. Goods in different units get one total for each unit, since kilos and boxes cannot be
 * added up.
 */
export function totalQuantity(goods: readonly Counted[]): string {
  const units = Map.groupBy(goods, ({ unit }) => unit.trim());
  if (units.size <= 1) return totalText(goods);
  return Array.from(units, ([unit, same]) => `${totalText(same)} ${unit}`.trim()).join(', ');
}
