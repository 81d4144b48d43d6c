import type { Item } from '@/data/items/item';
import { type Decimal, quotient } from '@/domain/money/decimal';
import { bookedPrice, type GstScheme } from '../bookedPrice';

/** The margin of a sale price over the cost, as an amount and in percent of the cost. */
export function marginOf(salePrice: Decimal | null | undefined, cost: Decimal | null | undefined) {
  if (!salePrice?.gt(0) || !cost?.gt(0)) return null;
  const amount = salePrice.minus(cost);
  return { amount, percent: quotient(amount.times(100), cost, 1) };
}

/** The item's margin. If the shop can claim GST, both prices are compared without GST. */
export function marginOfItem(item: Item, shop: GstScheme) {
  const { salePrice, purchasePrice } = item;
  return marginOf(
    salePrice && bookedPrice(salePrice, { ...item, inclusive: item.priceInclusive }, shop),
    purchasePrice && bookedPrice(purchasePrice, { ...item, inclusive: item.purchasePriceInclusive }, shop),
  );
}
