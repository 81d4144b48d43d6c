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

/** A line of the form. It has the item's name, so that the user still knows it if the item is deleted meanwhile. */
export interface TransferDraftRow {
  readonly itemId: string;
  readonly name: string;
  readonly code: string;
  /** The unit of `qty`. */
  readonly unit: string;
  /** The two units that the user can choose from. Null if there is only one. */
  readonly units: UnitChoice | null;
  /** The text in the input box of the quantity. */
  readonly qty: string;
}

/** An item with the quantity to transfer. */
export interface PickedLine {
  readonly item: TransferItemOption;
  readonly qty: Decimal;
  readonly unit: string;
}

export interface TransferErrors {
  readonly form?: PlainMessageId;
  /** The error of each row, by the row's index. */
  readonly rows?: Readonly<Record<number, PlainMessageId | undefined>>;
}

/** The quantity if it is above zero, else null. */
export function movableQty(text: string): Decimal | null {
  const qty = parseQty(text);
  return qty?.gt(0) ? qty : null;
}

/**
 * Adds a quantity to a row. Different units are added up in the smaller one, e.g. a box and 5 bottles are 17 bottles. An
 * invalid quantity stays, e.g. as 2,5+1, so that the save refuses it. It must not count as 0.
 */
function withMore(row: TransferDraftRow, { qty, unit }: PickedLine): TransferDraftRow {
  if (row.qty.trim() !== '' && !parseQty(row.qty)) return { ...row, qty: `${row.qty}+${transferQty(qty)}` };
  const units = row.units && largerFirst(row.units);
  const currentQty = parseQty(row.qty) ?? zero;
  if (!units || unit === row.unit) return { ...row, qty: transferQty(currentQty.plus(qty)) };
  const pieces = (count: Decimal, countedIn: string) =>
    countedIn === units.secondary ? count : count.times(units.factor);
  return { ...row, unit: units.secondary, qty: transferQty(pieces(currentQty, row.unit).plus(pieces(qty, unit))) };
}

/** Adds a line. If the item already has a row, its quantity is raised instead. */
export function addTransferRow(rows: readonly TransferDraftRow[], line: PickedLine): TransferDraftRow[] {
  const { id: itemId, name, code, units } = line.item;
  return rows.some((row) => row.itemId === itemId)
    ? rows.map((row) => (row.itemId === itemId ? withMore(row, line) : row))
    : [...rows, { itemId, name, code, unit: line.unit, units, qty: transferQty(line.qty) }];
}

/** The lines to save, or the first error in the form. */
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

/** The errors to show after a save was refused. If a line has several problems, only the last one is shown. */
export function transferErrorsOf(error: unknown): TransferErrors {
  if (!(error instanceof StockTransferException)) return { form: refusalOf(error) };
  if (error.refusal.code === 'stock_short') return { form: 'xferStock_err_short' };
  const formProblem = error.problems.find(({ line }) => line === null);
  const lineProblems = error.problems.filter(({ line }) => line !== null);
  return {
    form: formProblem && stockTransferErrorIds[formProblem.code],
    rows: Object.fromEntries(lineProblems.map(({ line, code }) => [line, stockTransferErrorIds[code]])),
  };
}
