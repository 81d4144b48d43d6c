import { type Decimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { isDateShaped } from '@/domain/shared/dateShape';
import { checkStockTransfer, StockTransferSource } from '@/domain/stock/stockTransferCheck';
import { StockRepository } from '../stock/stockRepository';
import type { DbTransaction, Row } from '../store/database';
import { dec, text } from '../store/rowReaders';
import { deleteRow, insertStamp, ownerOf } from '../store/rowStamp';
import { insertRows } from '../store/sql';
import type { CreateOptions, FinalizerContext } from './context';
import { FinalizeException, type ShortLine, StockTransferException } from './failures';
import { assertOpenDates, readSettings, settingBool, settingValue } from './settings';
import type { StockTransferInput, StockTransferLine } from './transferInput';

export interface StockTransferOptions extends CreateOptions {
  /** The user has agreed to leave the source godown short. */
  readonly confirmShort?: boolean;
}

const rounded = (qty: Decimal) => Rounding.round(qty, Rounding.line);

/** The least that a godown holds of an item on a date or later, so that sales already on file keep their goods. */
async function lowest(
  tx: DbTransaction,
  place: { companyId: string; branchId: string; itemId: string },
  date: string,
  exceptSourceId: string,
): Promise<Decimal> {
  const { sql, params } = StockRepository.godownMovesQuery({ ...place, exceptSourceId });
  return StockRepository.mapLowest(await tx.getAll(sql, params), date);
}

async function liveRows(tx: DbTransaction, table: 'branches' | 'items', companyId: string, ids: readonly string[]) {
  if (ids.length === 0) return new Map<string, Row>();
  const places = ids.map(() => '?').join(', ');
  const rows = await tx.getAll(
    `SELECT * FROM ${table} WHERE id IN (${places}) AND company_id = ? AND deleted_at IS NULL`,
    [...ids, companyId],
  );
  return new Map(rows.map((row) => [text(row, 'id'), row]));
}

export async function saveStockTransfer(
  tx: DbTransaction,
  ctx: FinalizerContext,
  input: StockTransferInput,
  id: string,
  confirmShort = false,
): Promise<string> {
  const { companyId, fromGodownId, toGodownId, date } = input;
  const settings = await readSettings(tx, companyId);
  if (!settingBool(settings, 'godown.enabled', false)) throw new FinalizeException('godown_off');
  if (!isDateShaped(date)) throw new FinalizeException('transfer_date_invalid');
  assertOpenDates(settings, [date]);
  const godownIds = [fromGodownId, toGodownId].filter((godownId) => godownId !== '');
  const godowns = await liveRows(tx, 'branches', companyId, godownIds);
  if (godownIds.some((godownId) => !godowns.has(godownId))) throw new FinalizeException('godown_not_found');

  const itemIds = input.lines.map((line) => line.itemId);
  const items = await liveRows(tx, 'items', companyId, itemIds);
  if (itemIds.some((itemId) => !items.has(itemId))) throw new FinalizeException('item_not_found');
  const available: Decimal[] = [];
  for (const itemId of itemIds) {
    const place = { companyId, branchId: fromGodownId, itemId };
    available.push(fromGodownId ? await lowest(tx, place, date, id) : zero);
  }
  const decimals = settingValue(settings, 'item.qty_decimals');
  const { problems, short } = checkStockTransfer({
    fromGodownId,
    toGodownId,
    qtyDecimals: typeof decimals === 'number' ? decimals : 2,
    lines: input.lines.map(({ itemId, qty }, index) => ({
      itemId,
      qty: qty.toString(),
      isService: items.get(itemId)?.kind === 'service',
      available: (available[index] ?? zero).toString(),
    })),
  });
  if (problems.length > 0) throw new StockTransferException('stock_transfer_invalid', problems);
  if (short.length > 0) {
    const shortLines = input.lines
      .map(({ itemId, qty }, line) => ({ line, itemId, available: available[line] ?? zero, qty }))
      .filter(({ line }) => short.includes(line));
    if (settingBool(settings, 'godown.block_negative_transfer', false)) {
      throw new StockTransferException('stock_short', [], shortLines);
    }
    if (!confirmShort) throw new StockTransferException('stock_short_confirm', [], shortLines);
  }

  const transfer = {
    id,
    transfer_date: date,
    from_branch_id: fromGodownId,
    to_branch_id: toGodownId,
    note: input.note?.trim() ?? '',
    device_id: ctx.deviceId,
    created_by: ctx.userId,
    ...insertStamp(input, ctx),
  };
  await insertRows(tx, 'stock_transfers', [transfer]);
  await insertRows(
    tx,
    'stock_transfer_lines',
    input.lines.map(({ itemId, qty }, index) => ({
      id: ctx.uuid(),
      transfer_id: id,
      line_no: index + 1,
      item_id: itemId,
      qty: rounded(qty).toString(),
      ...insertStamp(input, ctx),
    })),
  );
  await writeTransferMoves(tx, ctx, transfer, input.lines, 1);
  return id;
}

export async function deleteStockTransfer(tx: DbTransaction, ctx: FinalizerContext, id: string): Promise<void> {
  const transfer = await tx.getOptional('SELECT * FROM stock_transfers WHERE id = ?', [id]);
  if (!transfer) throw new FinalizeException('stock transfer not found');
  if (transfer.deleted_at) throw new FinalizeException('stock transfer was deleted');
  const companyId = text(transfer, 'company_id');
  const date = text(transfer, 'transfer_date');
  const settings = await readSettings(tx, companyId);
  assertOpenDates(settings, [date]);
  const rows = await tx.getAll('SELECT item_id, qty FROM stock_transfer_lines WHERE transfer_id = ? ORDER BY line_no', [
    id,
  ]);
  const lines = rows.map((row) => ({ itemId: text(row, 'item_id'), qty: dec(row, 'qty') ?? zero }));
  if (
    settingBool(settings, 'godown.enabled', false) &&
    settingBool(settings, 'godown.block_negative_transfer', false)
  ) {
    const short: ShortLine[] = [];
    for (const [line, { itemId, qty }] of lines.entries()) {
      const left = await lowest(tx, { companyId, branchId: text(transfer, 'to_branch_id'), itemId }, date, id);
      if (left.lt(0)) short.push({ line, itemId, available: left.plus(qty), qty });
    }
    if (short.length > 0) throw new StockTransferException('stock_short', [], short);
  }
  await writeTransferMoves(tx, ctx, transfer, lines, -1);
  await deleteRow(tx, 'stock_transfers', id, ctx);
}

/** Out of one godown and into the other, or back again. */
async function writeTransferMoves(
  tx: DbTransaction,
  ctx: FinalizerContext,
  transfer: Row,
  lines: readonly StockTransferLine[],
  sign: 1 | -1,
): Promise<void> {
  const moves = lines.flatMap(({ itemId, qty }) => {
    const delta = rounded(qty).times(sign);
    return [
      { branchId: text(transfer, 'from_branch_id'), itemId, delta: delta.negated() },
      { branchId: text(transfer, 'to_branch_id'), itemId, delta },
    ];
  });
  await insertRows(
    tx,
    'stock_movements',
    moves.map(({ branchId, itemId, delta }) => ({
      id: ctx.uuid(),
      branch_id: branchId,
      item_id: itemId,
      qty_delta: delta.toString(),
      source_type: StockTransferSource,
      source_id: text(transfer, 'id'),
      moved_at: `${text(transfer, 'transfer_date')}T00:00:00.000Z`,
      device_id: ctx.deviceId,
      ...insertStamp(ownerOf(transfer), ctx),
    })),
  );
}
