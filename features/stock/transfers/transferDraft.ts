import type { PlainMessageId } from '@/core/messages/useT';
import { StockTransferException } from '@/data/finalizer/failures';
import type { StockTransferLine } from '@/data/finalizer/transfers/transferInput';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { TransferItemOption } from '@/data/stock/stockTransferRepository';
import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { isRealDay } from '@/domain/shared/dateShape';
import { largerFirst } from '../../shared/values/quantities';
import { parseQty } from '../parseQty';
import { transferQty } from './transferQty';
import { refusalOf, stockTransferErrorIds } from './transferRefusals';

/** It keeps its item's name, so that it can still be told apart when the item is deleted meanwhile. */
export interface TransferDraftRow {
  readonly itemId: string;
  readonly name: string;
  readonly code: string;
  /** That of the quantity. */
  readonly unit: string;
  /** Those that it can be counted in; null where there is but one. */
  readonly units: UnitChoice | null;
  /** As typed. */
  readonly qty: string;
}

/** What a transfer takes of an item. */
export interface PickedLine {
  readonly item: TransferItemOption;
  readonly qty: Decimal;
  readonly unit: string;
}

/** What keeps a transfer from being saved. */
export interface TransferErrors {
  readonly form?: PlainMessageId;
  /** By the row's place. */
  readonly rows?: Readonly<Record<number, PlainMessageId | undefined>>;
}

/** A quantity that can be moved, or null. */
export function movableQty(text: string): Decimal | null {
  const qty = parseQty(text);
  return qty?.gt(0) ? qty : null;
}

/** A box and five bottles are 17 bottles. */
function withMore(row: TransferDraftRow, { qty, unit }: PickedLine): TransferDraftRow {
  const units = row.units && largerFirst(row.units);
  const there = parseQty(row.qty) ?? zero;
  if (!units || unit === row.unit) return { ...row, qty: transferQty(there.plus(qty)) };
  const pieces = (count: Decimal, countedIn: string) =>
    countedIn === units.secondary ? count : count.times(units.factor);
  return { ...row, unit: units.secondary, qty: transferQty(pieces(there, row.unit).plus(pieces(qty, unit))) };
}

/** An item that is there already gets more, not a second row. */
export function addTransferRow(rows: readonly TransferDraftRow[], line: PickedLine): TransferDraftRow[] {
  const { id: itemId, name, code, units } = line.item;
  return rows.some((row) => row.itemId === itemId)
    ? rows.map((row) => (row.itemId === itemId ? withMore(row, line) : row))
    : [...rows, { itemId, name, code, unit: line.unit, units, qty: transferQty(line.qty) }];
}

/** The lines to save, or the first thing that is wrong with the form. */
export function transferLinesOf(
  date: string,
  toId: string,
  rows: readonly TransferDraftRow[],
): { readonly lines: StockTransferLine[] } | { readonly errors: TransferErrors } {
  if (rows.length === 0) return { errors: { form: 'xferStock_err_lines' } };
  if (!isRealDay(date)) return { errors: { form: 'sales_err_dateInvalid' } };
  if (toId === '') return { errors: { form: 'xferStock_err_to' } };
  const lines: StockTransferLine[] = [];
  for (const [index, row] of rows.entries()) {
    const qty = movableQty(row.qty);
    if (!qty) return { errors: { rows: { [index]: 'xferStock_err_qty' } } };
    const { unit: code, units } = row;
    const unit = code === units?.secondary ? { code, factor: toDecimal(units.factor) } : null;
    lines.push({ itemId: row.itemId, qty, unit });
  }
  return { lines };
}

/** What a refused save shows. Of several problems of one line, the last. */
export function transferErrorsOf(error: unknown): TransferErrors {
  if (!(error instanceof StockTransferException)) return { form: refusalOf(error) };
  if (error.refusal.code === 'stock_short') return { form: 'xferStock_err_short' };
  const whole = error.problems.find(({ line }) => line === null);
  const ofLines = error.problems.filter(({ line }) => line !== null);
  return {
    form: whole && stockTransferErrorIds[whole.code],
    rows: Object.fromEntries(ofLines.map(({ line, code }) => [line, stockTransferErrorIds[code]])),
  };
}
