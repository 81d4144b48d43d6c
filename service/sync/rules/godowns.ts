import { mapLowest } from '@/data/stock/stockQueries';
import { dec } from '@/data/store/rowReaders';
import { Refusal } from '../refusals';
import type { Upload } from '../upload';
import { settingOf } from './settings';

const dateOf = (table: string, column: string) => `(SELECT data ->> '${column}' FROM company_rows
  WHERE company_id = move.company_id AND name = '${table}' AND row_id = move.data ->> 'source_id')`;

/** Each movement on the day of its document, as the devices count it. */
const MOVES_SQL = `SELECT data ->> 'qty_delta' AS qty_delta, COALESCE(${dateOf('invoices', 'doc_date')},
    ${dateOf('stock_transfers', 'transfer_date')}, date(data ->> 'moved_at', '+330 minutes')) AS day
  FROM company_rows AS move
  WHERE company_id = ? AND name = 'stock_movements' AND data ->> 'item_id' = ? AND data ->> 'branch_id' = ?`;

/** Where a company forbids it, no transfer takes goods that another device has sold or moved meanwhile. */
export function checkGodowns(upload: Upload): void {
  const { store, sender } = upload;
  const isOn = (key: string) => settingOf(upload, key) === true;
  for (const { after: move } of upload.saved('stock_movements')) {
    const transfer = upload.record(move.source_id);
    if (transfer?.table !== 'stock_transfers' || !dec(move, 'qty_delta')?.lt(0)) continue;
    if (!isOn('godown.enabled') || !isOn('godown.block_negative_transfer')) return;
    const moves = store.all<Record<string, unknown>>(
      MOVES_SQL,
      sender.companyId,
      `${move.item_id}`,
      `${move.branch_id}`,
    );
    if (mapLowest(moves, `${transfer.after.transfer_date}`).lt(0)) {
      const name = upload.row('items', move.item_id)?.name ?? 'an item';
      throw new Refusal('stock_short', `The godown no longer holds that much of ${name}.`);
    }
  }
}
