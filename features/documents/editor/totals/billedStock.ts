import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { readAmount } from '../../../shared/values/parseAmount';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { lineNumbers, perLine } from '../state/lineNumbers';

/** Quantities of a line in base units, rounded like its stock movement. */
const baseQuantities = perLine((line) => {
  const { qty, freeQty, unitFactor } = lineNumbers(line);
  return {
    billed: UnitConversion.toBase(qty, unitFactor),
    withFree: UnitConversion.toBase(qty.plus(freeQty), unitFactor),
    stock: readAmount(line.stockHint ?? ''),
  };
});

export interface BilledItem {
  readonly lines: readonly [EditorLine, ...EditorLine[]];
  /** In base units. */
  readonly qty: Decimal;
}

/** Adds up the lines of each item, by its id: stock is counted by item, however a bill is divided into lines. */
export function billedItems(lines: readonly EditorLine[], countsFree: boolean): Map<string, BilledItem> {
  const items = new Map<string, BilledItem>();
  for (const line of lines) {
    if (line.kind !== 'item' || !line.itemId) continue;
    const qty = countsFree ? baseQuantities(line).withFree : baseQuantities(line).billed;
    const known = items.get(line.itemId);
    items.set(
      line.itemId,
      known ? { lines: [...known.lines, line], qty: known.qty.plus(qty) } : { lines: [line], qty },
    );
  }
  return items;
}

const withStock = (state: EditorState) => state.lines.filter((line) => baseQuantities(line).stock);
/**
 * Compares quantities after rounding. Otherwise the third piece of a box of three might seem to be missing, because a
 * third has no exact decimal.
 */
const isMore = (qty: Decimal, there: Decimal) =>
  Rounding.round(qty, Rounding.line).gt(Rounding.round(there, Rounding.line));
const stockOf = ({ lines }: BilledItem) => baseQuantities(lines[0]).stock ?? zero;

/**
 * The lines of all items of which the document takes more than is in stock. An old bill can still be edited if it takes
 * no more than before, even if it was saved while stock was allowed to become negative.
 */
export function linesBeyondStock(
  state: EditorState,
  countsFree: boolean,
  taken: ReadonlyMap<string, BilledItem> | null,
): EditorLine[] {
  return [...billedItems(withStock(state), countsFree)]
    .filter(([itemId, item]) => isMore(item.qty, stockOf(item)) && isMore(item.qty, taken?.get(itemId)?.qty ?? zero))
    .flatMap(([, { lines }]) => lines);
}

/** Names of the items on this document whose stock is below its minimum after the document. */
export function lowStockItems(state: EditorState, countsFree: boolean): string[] {
  const watched = withStock(state).filter(({ minStockHint }) => minStockHint);
  return [...billedItems(watched, countsFree).values()]
    .filter((item) => item.qty.gt(0) && readAmount(item.lines[0].minStockHint ?? '')?.gt(stockOf(item).minus(item.qty)))
    .map(({ lines }) => lines[0].name);
}
