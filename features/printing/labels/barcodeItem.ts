import type { ItemListRow } from '@/data/items/item';
import type { ItemRepository } from '@/data/items/itemRepository';
import type { Decimal } from '@/domain/money/decimal';

/** An item as its labels need it. */
export interface BarcodeItem {
  readonly id: string;
  readonly name: string;
  /** Empty when it has none. */
  readonly code: string;
  readonly salePrice: Decimal | null;
  readonly purchasePrice: Decimal | null;
  readonly mrp: Decimal | null;
  readonly discount: Decimal | null;
  readonly discountType: string | null;
  /** Null when it is not counted. */
  readonly stock: Decimal | null;
  readonly trackBatch: boolean;
  readonly trackSerial: boolean;
  readonly unitCode: string | null;
  readonly unitDecimals: number | null;
}

export function barcodeItemOf(row: ItemListRow, showCost: boolean): BarcodeItem {
  const { id, name, salePrice, mrp, trackBatch, trackSerial, unitCode, unitDecimals } = row;
  return {
    id,
    name,
    code: row.sku ?? '',
    salePrice,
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

/** Gives an item the next free code. When it cannot be stored, the series has moved on all the same. */
export async function assignBarcodeCode(
  items: Pick<ItemRepository, 'assignNextCode' | 'setCode'>,
  companyId: string,
  itemId: string,
): Promise<string> {
  const code = await items.assignNextCode(companyId);
  await items.setCode(itemId, code);
  return code;
}
