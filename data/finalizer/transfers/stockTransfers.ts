import { factorOrOne, UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, zero } from '@/domain/money/decimal';
import { isRealDay } from '@/domain/shared/dateShape';
import { checkStockTransfer, StockTransferSource } from '@/domain/stock/stockTransferCheck';
import { packedQuery } from '../../stock/onHand';
import { writeStockMovements } from '../../stock/stockMovements';
import { itemsMovesQuery, mapLowestByItem } from '../../stock/stockQueries';
import type { DbTransaction, Row } from '../../store/database';
import { int, num, realDec, text } from '../../store/rowReaders';
import { deleteRow, insertStamp, ownerOf } from '../../store/rowStamp';
import { insertRows } from '../../store/sql';
import type { CreateOptions, FinalizerContext } from '../context';
import { FinalizeException, type ShortLine, StockTransferException } from '../failures';
import { assertOpenDates, readSettings, settingBool, settingValue } from '../settings';
import type { StockTransferInput, StockTransferLine } from './transferInput';

export interface StockTransferOptions extends CreateOptions {
  /** The user agreed to move more than is available in the source godown. */
  readonly confirmShort?: boolean;
}

const inBase = ({ qty, unit }: StockTransferLine) => UnitConversion.toBase(qty, factorOrOne(unit?.factor));

/** Returns, for each line, the lowest stock of its item in a godown on `date` or any later day. */
async function lowestStock(
  tx: DbTransaction,
  lines: readonly Pick<StockTransferLine, 'itemId'>[],
  place: { companyId: string; branchId: string; exceptSourceId: string },
  date: string,
): Promise<Decimal[]> {
  const itemIds = lines.map((line) => line.itemId);
  const { sql, params } = itemsMovesQuery(itemIds, place);
  const moves = await tx.getAll(sql, params);
  const packed = packedQuery(itemIds);
  const pieces = new Map((await tx.getAll(packed.sql, packed.params)).map((row) => [row.id, realDec(row, 'pieces')]));
  const byItem = mapLowestByItem(moves, date, (itemId) => pieces.get(itemId) ?? null);
  return itemIds.map((itemId) => byItem.get(itemId) ?? zero);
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
  if (!isRealDay(date)) throw new FinalizeException('transfer_date_invalid');
  assertOpenDates(settings, [date]);
  const godownIds = [fromGodownId, toGodownId].filter((godownId) => godownId !== '');
  const godowns = await liveRows(tx, 'branches', companyId, godownIds);
  if (godownIds.some((godownId) => !godowns.has(godownId))) throw new FinalizeException('godown_not_found');

  const itemIds = input.lines.map((line) => line.itemId);
  const items = await liveRows(tx, 'items', companyId, itemIds);
  if (itemIds.some((itemId) => !items.has(itemId))) throw new FinalizeException('item_not_found');
  const available = await lowestStock(tx, input.lines, { companyId, branchId: fromGodownId, exceptSourceId: id }, date);
  const decimals = settingValue(settings, 'item.qty_decimals');
  const unitIdOf = ({ itemId, unit }: StockTransferLine) =>
    text(items.get(itemId) ?? {}, unit ? 'secondary_unit_id' : 'unit_id');
  const unitIds = [...new Set(input.lines.map(unitIdOf))];
  const units = await tx.getAll(
    `SELECT id, decimals FROM units WHERE id IN (${unitIds.map(() => '?').join(', ')})`,
    unitIds,
  );
  const unitDecimals = new Map(units.map((unit) => [text(unit, 'id'), int(unit, 'decimals') ?? 0]));
  const { problems, short } = checkStockTransfer({
    fromGodownId,
    toGodownId,
    qtyDecimals: typeof decimals === 'number' ? decimals : 2,
    lines: input.lines.map((line, index) => ({
      itemId: line.itemId,
      qty: line.qty.toString(),
      unitFactor: line.unit?.factor,
      isService: items.get(line.itemId)?.kind === 'service',
      unitDecimals: unitDecimals.get(unitIdOf(line)),
      available: (available[index] ?? zero).toString(),
    })),
  });
  if (problems.length > 0) throw new StockTransferException('stock_transfer_invalid', problems);
  if (short.length > 0) {
    const shortLines = input.lines
      .map((each, line) => ({ line, itemId: each.itemId, available: available[line] ?? zero, qty: inBase(each) }))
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
    input.lines.map((line, index) => ({
      id: ctx.uuid(),
      transfer_id: id,
      line_no: index + 1,
      item_id: line.itemId,
      qty: inBase(line).toString(),
      unit_qty: line.unit ? line.qty.toString() : null,
      unit_code: line.unit?.code ?? null,
      ...insertStamp(input, ctx),
    })),
  );
  const moved = input.lines.map((line) => ({ itemId: line.itemId, qty: inBase(line) }));
  await writeTransferMoves(tx, ctx, transfer, moved, 1);
  return id;
}

export async function deleteStockTransfer(tx: DbTransaction, ctx: FinalizerContext, id: string): Promise<void> {
  const transfer = await tx.getOptional('SELECT * FROM stock_transfers WHERE id = ?', [id]);
  if (!transfer) throw new FinalizeException('stock_transfer_not_found');
  if (transfer.deleted_at) throw new FinalizeException('stock_transfer_deleted');
  const companyId = text(transfer, 'company_id');
  const date = text(transfer, 'transfer_date');
  const settings = await readSettings(tx, companyId);
  assertOpenDates(settings, [date]);
  const rows = await tx.getAll('SELECT item_id, qty FROM stock_transfer_lines WHERE transfer_id = ? ORDER BY line_no', [
    id,
  ]);
  const lines = rows.map((row) => ({ itemId: text(row, 'item_id'), qty: num(row, 'qty') }));
  if (
    settingBool(settings, 'godown.enabled', false) &&
    settingBool(settings, 'godown.block_negative_transfer', false)
  ) {
    const place = { companyId, branchId: text(transfer, 'to_branch_id'), exceptSourceId: id };
    const otherStock = await lowestStock(tx, lines, place, date);
    const short = lines
      .map(({ itemId, qty }, line): ShortLine => ({ line, itemId, available: qty.plus(otherStock[line] ?? zero), qty }))
      .filter(({ available, qty }) => available.lt(qty));
    if (short.length > 0) throw new StockTransferException('stock_short', [], short);
  }
  await writeTransferMoves(tx, ctx, transfer, lines, -1);
  await deleteRow(tx, 'stock_transfers', id, ctx);
}

/** Moves goods from one godown to the other. A `sign` of -1 moves them back. */
async function writeTransferMoves(
  tx: DbTransaction,
  ctx: FinalizerContext,
  transfer: Row,
  lines: readonly { readonly itemId: string; readonly qty: Decimal }[],
  sign: 1 | -1,
): Promise<void> {
  const source = { ...ownerOf(transfer), sourceType: StockTransferSource, sourceId: text(transfer, 'id') };
  const at = new Date(`${text(transfer, 'transfer_date')}T00:00:00.000Z`);
  const moves = lines.flatMap(({ itemId, qty }) => {
    const qtyDelta = qty.times(sign);
    return [
      { ...source, at, itemId, branchId: text(transfer, 'from_branch_id'), qtyDelta: qtyDelta.negated() },
      { ...source, at, itemId, branchId: text(transfer, 'to_branch_id'), qtyDelta },
    ];
  });
  await writeStockMovements(tx, ctx, moves);
}
