import type { Decimal } from '@/domain/money/decimal';
import type { WriteContext } from '../ledger/journalWriter';
import type { StockPlace } from '../ledger/ledgerQueries';
import type { DbTransaction } from '../store/database';
import { insertStamp, type Stamps } from '../store/rowStamp';
import { insertRows } from '../store/sql';

export interface StockMovementInput extends StockPlace {
  readonly orgId: string;
  readonly qtyDelta: Decimal;
  readonly sourceType: string;
  readonly sourceId: string;
  readonly at: Date;
  readonly batchId?: string | null;
}

/** Returns the ids of the movements. */
export async function writeStockMovements(
  tx: DbTransaction,
  ctx: WriteContext & Stamps,
  movements: readonly StockMovementInput[],
): Promise<string[]> {
  const rows = movements.map((movement) => ({
    id: ctx.uuid(),
    branch_id: movement.branchId,
    item_id: movement.itemId,
    qty_delta: movement.qtyDelta.toString(),
    source_type: movement.sourceType,
    source_id: movement.sourceId,
    moved_at: movement.at.toISOString(),
    device_id: ctx.deviceId,
    batch_id: movement.batchId || null,
    ...insertStamp(movement, ctx),
  }));
  await insertRows(tx, 'stock_movements', rows);
  return rows.map((row) => row.id);
}
