import type { ItemListRow } from '@/data/items/item';
import type { ItemRepository } from '@/data/items/itemRepository';
import type { Decimal } from '@/domain/money/decimal';
import type { PricedItem } from './labelPrice';

/** The data of an item that its labels need. */
export interface BarcodeItem extends PricedItem {
  readonly id: string;
  readonly name: string;
  /** Empty if the item has no code. */
  readonly code: string;
  readonly purchasePrice: Decimal | null;
  readonly mrp: Decimal | null;
  readonly discount: Decimal | null;
  readonly discountType: string | null;
  /** Null if the item's stock is not tracked. */
  readonly stock: Decimal | null;
  readonly trackBatch: boolean;
  readonly trackSerial: boolean;
  readonly unitCode: string | null;
  readonly unitDecimals: number | null;
}

export function barcodeItemOf(row: ItemListRow, showCost: boolean): BarcodeItem {
  const { id, name, mrp, trackBatch, trackSerial, unitCode, unitDecimals } = row;
  const { salePrice, priceInclusive, taxGroupId, taxRateId, gstRate, cessRate } = row;
  return {
    id,
    name,
    code: row.sku ?? '',
    salePrice,
    priceInclusive,
    taxGroupId,
    taxRateId,
    gstRate,
    cessRate,
    purchasePrice: showCost ? row.purchasePrice : null,
    mrp,
    discount: row.saleDiscount,
    discountType: row.saleDiscountType,
    stock: row.trackStock ? row.stock : null,
    trackBatch,
    trackSerial,
    unitCode,
    unitDecimals,
  };
}

/**
 * Assigns the next free code to an item. If storing it on the item fails, the code can stay unused, since the series
 * has already moved on.
 */
export async function assignBarcodeCode(
  items: Pick<ItemRepository, 'assignNextCode' | 'setCode'>,
  companyId: string,
  itemId: string,
): Promise<string> {
  const code = await items.assignNextCode(companyId);
  await items.setCode(itemId, code);
  return code;
}
