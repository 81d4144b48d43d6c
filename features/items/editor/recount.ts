import type { ItemListRow } from '@/data/items/item';
import type { Unit } from '@/data/items/masterRepository';
import type { ItemForm } from './itemForm';

/** What another unit makes of an item's stock. Nothing is converted, so that 46 pieces are 46 boxes from then on. */
export function recountOf(item: ItemListRow | null, { unitId }: ItemForm, units: readonly Unit[]) {
  const unit = units.find(({ id }) => id === unitId)?.code;
  if (!item || !unit || unitId === item.unitId || item.stock.isZero()) return null;
  const [qty, counted] = [item.stock.toFixed(), item.unitCode ?? ''];
  return { before: `${qty} ${counted}`.trim(), after: `${qty} ${unit}`, unit, counted };
}
