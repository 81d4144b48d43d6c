import type { ItemListRow } from '@/data/items/item';
import type { Unit } from '@/data/items/masterRepository';
import type { ItemForm } from './itemForm';
import { movedSince } from './openingStock';
import { factorOf } from './unitFactor';

/**
 * The warning that a new base unit does not convert the stock: 46 pieces become 46 boxes. Null if no warning is needed,
 * e.g. because the unit is unchanged.
 */
export function recountOf(item: ItemListRow | null, { unitId }: ItemForm, units: readonly Unit[]) {
  const unit = units.find(({ id }) => id === unitId)?.code;
  if (!item || !unit || unitId === item.unitId) return null;
  const { stock } = item;
  if (stock.isZero() && movedSince(item).isZero()) return null;
  const [qty, counted] = [stock.toFixed(), item.unitCode ?? ''];
  // If the stock is 0 or negative, the warning says instead that past quantities will be counted in the new unit.
  const text = stock.gt(0) ? ('items_unitRecounts' as const) : ('items_unitRecountsSold' as const);
  return { text, before: `${qty} ${counted}`.trim(), after: `${qty} ${unit}`, unit, counted };
}

/**
 * Whether to say that older bills keep the old conversion rate: the user has changed the rate, and the stock has
 * changed since the opening stock.
 */
export function recountsPacks(item: ItemListRow | null, form: ItemForm): boolean {
  const factor = factorOf(form);
  return Boolean(factor && item?.conversionFactor && !factor.eq(item.conversionFactor) && !movedSince(item).isZero());
}
