import type { ItemListRow } from '@/data/items/item';
import type { Unit } from '@/data/items/masterRepository';
import type { ItemForm } from './itemForm';
import { movedSince } from './openingStock';
import { factorOf } from './unitFactor';

/** What another unit makes of an item's stock. Nothing is converted, so that 46 pieces are 46 boxes from then on. */
export function recountOf(item: ItemListRow | null, { unitId }: ItemForm, units: readonly Unit[]) {
  const unit = units.find(({ id }) => id === unitId)?.code;
  if (!item || !unit || unitId === item.unitId) return null;
  const { stock } = item;
  if (stock.isZero() && movedSince(item).isZero()) return null;
  const [qty, counted] = [stock.toFixed(), item.unitCode ?? ''];
  // Where nothing is left, it is the sales that count as another number.
  const text = stock.gt(0) ? ('items_unitRecounts' as const) : ('items_unitRecountsSold' as const);
  return { text, before: `${qty} ${counted}`.trim(), after: `${qty} ${unit}`, unit, counted };
}

/** Earlier bills in the second unit were counted by another factor, and keep it. */
export function recountsPacks(item: ItemListRow | null, form: ItemForm): boolean {
  const factor = factorOf(form);
  return Boolean(factor && item?.conversionFactor && !factor.eq(item.conversionFactor) && !movedSince(item).isZero());
}
