import { toDecimal } from '@/domain/money/decimal';
import { ItemRepository } from '../items/itemRepository';
import type { DbReader } from '../store/database';
import { readQuery } from '../store/readQuery';
import { text } from '../store/rowReaders';
import { sql } from '../store/sql';
import { readTrackedOpening } from './batchSerialRepository';
import type { OpeningStockInput } from './stockRepository';

/**
 * Reads the opening stock of an item that has no other stock movements. Returns null for any other item. Movements that
 * add up to 0 do not count, e.g. those of a cancelled bill.
 */
export async function soleOpening(tx: DbReader, itemId: string): Promise<OpeningStockInput | null> {
  const item = await readQuery(tx, ItemRepository.itemQuery(itemId), ItemRepository.mapItemOrNull);
  if (!item?.openingQty || !item.openingPrice || !item.openingAsOf) return null;
  const { orgId, companyId, openingQty: qty, openingPrice: costPerUnit, openingAsOf } = item;
  const moved = sql`SELECT source_id, branch_id FROM stock_movements WHERE company_id = ${companyId} AND item_id = ${itemId}
    GROUP BY source_id, branch_id HAVING ROUND(SUM(CAST(qty_delta AS REAL)), 4) <> 0`;
  const [opening, ...others] = await tx.getAll(moved.sql, moved.params);
  if (opening?.source_id !== itemId || others.length > 0) return null;

  const { batches, serialNos } = await readTrackedOpening(tx, companyId, itemId);
  return {
    ...{ orgId, companyId, itemId, branchId: text(opening, 'branch_id'), qty, costPerUnit, serialNos },
    asOf: new Date(`${openingAsOf}T00:00:00Z`),
    batches: batches.map(({ batch, qty }) => ({ batch, qty: toDecimal(qty) })),
  };
}
