import { ItemCode } from '@/domain/items/itemCode';
import type { WriteContext } from '../ledger/journalWriter';
import type { CompanyDatabase } from '../store/database';
import { int, str, text } from '../store/rowReaders';
import { updateRow } from '../store/rowStamp';

const defaultPrefix = 'ITM';

/**
 * Returns the next free item code. If the code series is not synced to this device yet, its counter cannot be raised:
 * the next call returns the same code, unless an item has it by then.
 */
export function assignNextCode(
  db: CompanyDatabase,
  companyId: string,
  stamps: Pick<WriteContext, 'hlc' | 'now'>,
): Promise<string> {
  return db.writeTransaction(async (tx) => {
    const series = await tx.getOptional(
      'SELECT id, prefix, next_number FROM item_code_series WHERE company_id = ? ORDER BY created_at, id LIMIT 1',
      [companyId],
    );
    const prefix = (series && str(series, 'prefix')) ?? defaultPrefix;
    let counter = (series && int(series, 'next_number')) ?? 1;
    // One query for all codes: a query for each code would take thousands of statements in a large shop.
    const used = await tx.getAll(
      'SELECT sku FROM items WHERE company_id = ? AND deleted_at IS NULL AND instr(sku, ?) = 1',
      [companyId, prefix.trim()],
    );
    const taken = new Set(used.map((row) => text(row, 'sku')));
    while (taken.has(ItemCode.format(prefix, counter))) counter += 1;
    const code = ItemCode.format(prefix, counter);
    if (series) await updateRow(tx, 'item_code_series', text(series, 'id'), { next_number: counter + 1 }, stamps);
    return code;
  });
}
