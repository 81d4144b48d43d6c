import { Accounts } from '@/domain/ledger/accounts';
import { quotient, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { Hlc } from '../store/clock';
import type { DbTransaction, Row } from '../store/database';
import { dec, minor, str, text } from '../store/rowReaders';
import { updateRow } from '../store/rowStamp';
import { sql } from '../store/sql';
import { nameFromPayload, opFromPayload, stockOpsFromPayload } from './payload';
import { addNotice, companyOf, readRecord, removeEntries, removeRows } from './takeBack';

/** An opening stock, whose source is the item itself, or an adjustment with an id of its own. */
export async function rollBackStockEvent(
  tx: DbTransaction,
  rejection: Row,
  id: string,
  now: string,
  hlc: Hlc,
): Promise<void> {
  const pending = await tx.getAll(
    "SELECT * FROM stock_movements WHERE source_id = ? AND sync_status = 'pending' ORDER BY created_at, hlc",
    [id],
  );
  await removeEntries(tx, sql`source_id = ${id}`, 'pending');
  await removeRows(tx, 'stock_movements', sql`source_id = ${id}`, 'pending');
  await removeRows(tx, 'serial_movements', sql`source_id = ${id}`, 'pending');

  const named = stockOpsFromPayload(str(rejection, 'payload'));
  const refused = named.length > 0 ? named : pending;
  const [first] = refused;
  if (!first) return;
  const isOpening = refused.some((movement) => movement.source_type === 'opening');
  const itemId = text(first, 'item_id');
  const item = (await readRecord(tx, 'items', itemId)) ?? {};
  const notice = {
    id: text(rejection, 'id'),
    companyId: text(rejection, 'company_id'),
    docType: isOpening ? 'stock_opening' : 'stock_adjustment',
    number: text(item, 'name') || nameFromPayload(str(rejection, 'payload')),
    payload: { stock: refused },
  };
  await addNotice(tx, rejection, notice, now);
  if (isOpening && itemId) await restoreOpening(tx, itemId, now, hlc);
}

/** States on the item the opening stock that is left in the books, replaced openings and their reversals together. */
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
  const total = (rows: readonly Row[]) => sum(rows.map((row) => dec(row, 'qty_delta') ?? zero));
  const qty = total(moved);
  const value = Rounding.fromMinor(minor(posted ?? {}, 'value'), Rounding.minor);
  const dates = moved.map((row) => text(row, 'moved_at'));
  // On the day of a replaced opening nothing is left.
  const asOf = dates.findLast((date) => !total(moved.filter((row) => row.moved_at === date)).isZero());
  const opening = {
    opening_qty: qty.toString(),
    opening_price: (qty.isZero() ? zero : Rounding.round(quotient(value, qty), Rounding.line)).toString(),
    opening_as_of: qty.isZero() ? '' : (asOf ?? '').slice(0, 10),
  };
  await updateRow(tx, 'items', itemId, opening, { hlc, now });
}

export async function rollBackStockTransfer(tx: DbTransaction, rejection: Row, id: string, now: string): Promise<void> {
  const transfer = await readRecord(tx, 'stock_transfers', id);
  const isNew = opFromPayload(str(rejection, 'payload'), 'stock_transfer') === 'PUT';
  const lines = await tx.getAll('SELECT * FROM stock_transfer_lines WHERE transfer_id = ? ORDER BY line_no', [id]);
  await removeRows(tx, 'stock_movements', sql`source_id = ${id}`, isNew ? 'all' : 'pending');
  if (isNew) {
    await removeRows(tx, 'stock_transfer_lines', sql`transfer_id = ${id}`, 'all');
    await removeRows(tx, 'stock_transfers', sql`id = ${id}`, 'all');
  }
  const notice = isNew
    ? { id, docType: 'stock_transfer', payload: { stock_transfer: transfer, lines } }
    : { id: text(rejection, 'id'), docType: 'stock_transfer_edit', payload: { edit: true, stock_transfer_id: id } };
  await addNotice(tx, rejection, { ...notice, companyId: companyOf(transfer, rejection), number: '' }, now);
}
