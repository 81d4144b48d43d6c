import type { Item } from '@/data/items/item';
import { type Decimal, quotient } from '@/domain/money/decimal';
import { bookedPrice, type GstScheme } from '../bookedPrice';

/** What a sale leaves over the cost, also in percent of the cost. */
export function marginOf(salePrice: Decimal | null | undefined, cost: Decimal | null | undefined) {
  if (!salePrice?.gt(0) || !cost?.gt(0)) return null;
  const amount = salePrice.minus(cost);
  return { amount, percent: quotient(amount.times(100), cost, 1) };
}

/** One price may be kept with tax and the other without: what they leave shows only once both are without. */
export function marginOfItem(item: Item, shop: GstScheme) {
  const { salePrice, purchasePrice } = item;
  return marginOf(
    salePrice && bookedPrice(salePrice, { ...item, inclusive: item.priceInclusive }, shop),
    purchasePrice && bookedPrice(purchasePrice, { ...item, inclusive: item.purchasePriceInclusive }, shop),
  );
}
