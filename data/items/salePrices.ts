import type { Decimal } from '@/domain/money/decimal';
import type { WriteContext } from '../ledger/journalWriter';
import type { CompanyDatabase } from '../store/database';
import { bool, dec, text } from '../store/rowReaders';
import { updateRow } from '../store/rowStamp';
import { sql, sqlList } from '../store/sql';

/** The price of an item on a bill that was just saved. */
export interface SalePriceUpdate {
  readonly itemId: string;
  readonly price: Decimal;
  readonly inclusive: boolean;
  /** Unit of the bill's line. Empty if it has none. */
  readonly unitCode: string;
}

/**
 * Saves the latest prices as the items' sale prices, and returns how many changed. Skips prices for another unit than
 * the item's base unit.
 */
export async function setSalePrices(
  db: CompanyDatabase,
  updates: readonly SalePriceUpdate[],
  stamps: Pick<WriteContext, 'hlc' | 'now'>,
): Promise<number> {
  if (updates.length === 0) return 0;
  return db.writeTransaction(async (tx) => {
    const ids = sqlList([...new Set(updates.map((update) => update.itemId))]);
    const query = sql`SELECT i.id, i.sale_price, i.price_inclusive, u.code FROM items i LEFT JOIN units u ON u.id = i.unit_id
      WHERE i.id IN (${ids}) AND i.deleted_at IS NULL`;
    const rows = await tx.getAll(query.sql, query.params);
    const items = new Map(
      rows.map((row) => [
        text(row, 'id'),
        { unitCode: text(row, 'code'), price: dec(row, 'sale_price'), inclusive: bool(row, 'price_inclusive') },
      ]),
    );
    let changed = 0;
    for (const { itemId, price, inclusive, unitCode } of updates) {
      const item = items.get(itemId);
      if (!item || (item.unitCode && unitCode && item.unitCode !== unitCode)) continue;
      if (item.price?.eq(price) && item.inclusive === inclusive) continue;
      const changes = { sale_price: price.toFixed(), price_inclusive: inclusive ? 1 : 0 };
      await updateRow(tx, 'items', itemId, changes, stamps);
      items.set(itemId, { ...item, price, inclusive });
      changed += 1;
    }
    return changed;
  });
}
