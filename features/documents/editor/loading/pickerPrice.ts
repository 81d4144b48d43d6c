import type { Item } from '@/data/items/item';
import { priceOnBill } from '@/domain/items/priceOnBill';
import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { priceListOf } from '../reducer/pickedLine';

/**
 * Returns the price before tax of an item that is not on a bill yet: the purchase price, the sale price or, from its
 * minimum quantity on, the wholesale price. Returns 0 if the item has none. For a sale of an item without a sale price,
 * returns the wholesale price for any quantity, as it is stored, even if it includes tax. Wholesale prices only count
 * if `wholesale` is true.
 */
export function pickerPrice(item: Item, qty: Decimal, wholesale: boolean, docType = 'sale'): Decimal {
  const bought = pricedAtCost(docType);
  if (!bought && !item.salePrice) return (wholesale && item.wholesalePrice) || zero;
  const hasWholesale = wholesale && item.wholesaleMinQty?.gt(0) === true;
  const { unitPrice } = priceOnBill(priceListOf({ item, wholesale: hasWholesale }, docType), {
    qty,
    unitFactor: toDecimal('1'),
    taxRate: (item.gstRate ?? zero).plus((bought && item.cessRate) || zero),
    inclusive: false,
    wholesaleOn: hasWholesale,
  });
  return Rounding.round(unitPrice, Rounding.line);
}
