import { Accounts } from '@/domain/ledger/accounts';
import { quotient, sum, zero } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import type { Hlc } from '../store/clock';
import type { DbTransaction, Row } from '../store/database';
import { minor, num, str, text } from '../store/rowReaders';
import { updateRow } from '../store/rowStamp';
import { sql } from '../store/sql';
import { noticeOfMissing, noticeOfRecord, noticeOfStock, readRecord } from './noticeContents';
import { nameFromPayload, opFromPayload, stockOpsFromPayload } from './payload';
import { addNotice, type RollBack, removeEntries, removeRows } from './rollBack';

/**
 * Undoes a refused opening stock or adjustment. For an opening stock, `id` is the id of the item. An adjustment has an
 * id of its own.
 */
export const rollBackStockEvent: RollBack = async (tx, rejection, id, now, hlc) => {
  const pending = await tx.getAll(
    "SELECT * FROM stock_movements WHERE source_id = ? AND sync_status = 'pending' ORDER BY created_at, hlc",
    [id],
  );
  await removeEntries(tx, sql`source_id = ${id}`, 'pending');
  await removeRows(tx, 'stock_movements', sql`source_id = ${id}`, 'pending');
  await removeRows(tx, 'serial_movements', sql`source_id = ${id}`, 'pending');

  const uploadedMovements = stockOpsFromPayload(str(rejection, 'payload'));
  const refused = uploadedMovements.length > 0 ? uploadedMovements : pending;
  if (refused.length === 0) return;
  const notice = await noticeOfStock(tx, text(rejection, 'id'), refused);
  const number = notice.number || nameFromPayload(str(rejection, 'payload'));
  await addNotice(tx, rejection, { ...notice, companyId: text(rejection, 'company_id'), number }, now);
  const itemId = text(refused[0] ?? {}, 'item_id');
  if (notice.docType === 'stock_opening' && itemId) await restoreOpening(tx, itemId, now, hlc);
};

/** Writes the remaining opening stock to the item's columns. It is the total of all openings and their reversals. */
async function restoreOpening(tx: DbTransaction, itemId: string, now: string, hlc: Hlc): Promise<void> {
  const moved = await tx.getAll(
    `SELECT moved_at, qty_delta FROM stock_movements
     WHERE source_id = ? AND item_id = ? AND source_type IN ('opening', 'reversal') ORDER BY moved_at`,
    [itemId, itemId],
  );
  const posted = await tx.getOptional(
    `SELECT SUM(l.debit_minor - l.credit_minor) AS value
     FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
     WHERE e.source_id = ? AND e.source_type IN ('opening', 'reversal') AND l.account_code = '${Accounts.inventory}'`,
    [itemId],
  );
  const total = (rows: readonly Row[]) => sum(rows.map((row) => num(row, 'qty_delta')));
  const qty = total(moved);
  const value = paiseToRupees(minor(posted ?? {}, 'value'));
  const dates = moved.map((row) => text(row, 'moved_at'));
  // The latest date whose movements do not add up to zero. An opening that was replaced adds up to zero, since it was
  // reversed.
  const asOf = dates.findLast((date) => !total(moved.filter((row) => row.moved_at === date)).isZero());
  const opening = {
    opening_qty: qty.toString(),
    opening_price: (qty.isZero() ? zero : Rounding.round(quotient(value, qty), Rounding.line)).toString(),
    opening_as_of: qty.isZero() ? '' : (asOf ?? '').slice(0, 10),
  };
  const item = (await readRecord(tx, 'items', itemId)) ?? {};
  const isUnchanged = Object.entries(opening).every(([column, value]) => text(item, column) === value);
  // Writes nothing if the sync client has already restored the item. A needless write would be uploaded, and could be
  // refused: a user who may adjust stock may lack the right to edit items.
  if (!isUnchanged) await updateRow(tx, 'items', itemId, opening, { hlc, now });
}

export const rollBackStockTransfer: RollBack = async (tx, rejection, id, now) => {
  const isNew = opFromPayload(str(rejection, 'payload'), 'stock_transfer') === 'PUT';
  const notice =
    (await noticeOfRecord(tx, 'stock_transfers', id)) ??
    noticeOfMissing(rejection, { stock_transfer: null, lines: [] });
  await removeRows(tx, 'stock_movements', sql`source_id = ${id}`, isNew ? 'all' : 'pending');
  if (isNew) {
    await removeRows(tx, 'stock_transfer_lines', sql`transfer_id = ${id}`, 'all');
    await removeRows(tx, 'stock_transfers', sql`id = ${id}`, 'all');
  }
  const payload = { edit: true, stock_transfer_id: id };
  const edit = { id: text(rejection, 'id'), docType: 'stock_transfer_edit', payload };
  await addNotice(tx, rejection, isNew ? notice : { ...notice, ...edit }, now);
};
