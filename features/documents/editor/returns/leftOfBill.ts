import { inUnit } from '@/data/documents/conversionSource';
import { goodsLeft } from '@/domain/documents/goodsLeft';
import { Decimal, sum, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { fold } from '@/domain/stock/fold';
import { amountOrZero, readAmount } from '../../../shared/values/parseAmount';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { isLiveLine, lineNumbers, lineTaxRate } from '../state/lineNumbers';
import type { ReturnableLine, ReturningBill } from './returningBill';
import { isBilledBy, sameGoods } from './tiedToBill';

/** Up to this difference, in rupees, two prices of a piece count as equal, since divided discounts are not exact. */
const PRICE_ROUNDED_MOST = 0.01;
/** The most by which a stored quantity differs from the exact one. */
const QTY_ROUNDED_MOST = toDecimal('0.00005');

const liveGoods = ({ lines }: Pick<EditorState, 'lines'>) =>
  lines.filter((line) => line.kind === 'item' && isLiveLine(line));

/**
 * Identifies the goods and quantities on a return, to detect changes. A line that was deleted and entered again counts
 * as a different line.
 */
export const goodsKey = (state: Pick<EditorState, 'lines'>): string =>
  liveGoods(state)
    .map(({ key, sourceLineId, qty, unitFactor }) => [key, sourceLineId, amountOrZero(qty), unitFactor].join())
    .join(' ');

export const keepsItsGoods = (state: EditorState) => state.returning?.stored?.goods === goodsKey(state);

const goodsOf = (id: string, line: EditorLine) => ({
  ...line,
  ...lineNumbers(line),
  id,
  batchId: line.batch && (line.batch.id ?? fold(line.batch.batchNo)),
  discount: readAmount(line.discount),
  taxRate: toDecimal(lineTaxRate(line)),
});

const billedGoods = ({ lines }: ReturningBill) =>
  lines.map(({ id, line }) => ({ ...goodsOf(id, line), sourceLineId: null }));

/** For each bill line, the part of its remaining quantity that is on this return. 1 means all of it. */
export function returnedParts(state: Pick<EditorState, 'lines'>, bill: ReturningBill): Decimal[] {
  const billed = new Map(bill.lines.map((line) => [line.id as string | null, line]));
  const returnedQtys = new Map<string, Decimal>();
  for (const line of state.lines) {
    const billLine = billed.get(line.sourceLineId);
    if (!billLine || !sameGoods(line, billLine.line)) continue;
    const own = lineNumbers(line);
    const part = inUnit(own.qty, own, lineNumbers(billLine.line));
    returnedQtys.set(billLine.id, (returnedQtys.get(billLine.id) ?? zero).plus(part));
  }
  const remainingQtys = bill.lines.map(({ line }) => lineNumbers(line).qty);
  const parts = bill.lines.map(({ id }) => Rounding.round(returnedQtys.get(id) ?? zero, Rounding.line));
  if (parts.some((part, at) => part.gt(remainingQtys[at] ?? zero))) {
    // If a line returns more than is left of its bill line, the excess counts as returned from other bill lines with
    // the same goods.
    const { left: remaining } = goodsLeft(
      billedGoods(bill),
      liveGoods(state).map((line) => goodsOf(line.key, line)),
    );
    for (const [at, { id }] of bill.lines.entries())
      parts[at] = (remainingQtys[at] ?? zero).minus(remaining.get(id)?.qty ?? zero);
  }
  return parts.map((part, at) => {
    const remaining = remainingQtys[at] ?? zero;
    return remaining.isZero() || part.gte(remaining) ? new Decimal(1) : part.div(remaining);
  });
}

/** Whether this return has all goods that are left of its bill. */
export const returnsTheRest = (state: Pick<EditorState, 'lines' | 'returning'>): boolean =>
  state.returning !== null && returnedParts(state, state.returning).every((part) => part.eq(1));

/** What a base unit of a bill line cost, with tax. */
function unitWorth({ line, worth }: ReturnableLine): Decimal {
  const { qty, unitFactor } = lineNumbers(line);
  return qty.isZero() ? zero : amountOrZero(worth).times(unitFactor).div(qty);
}

/**
 * Lines that return more than the bill has left at their price, e.g. four pieces at 80 if only one was sold at 80.
 * Lines with a typed price are left out.
 */
export function linesBeyondTheirPrice(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const goods = liveGoods(state);
  const returnLinesOf = Map.groupBy(goods, ({ sourceLineId }) => sourceLineId);
  const inBase = (qty: Decimal, line: EditorLine) => qty.div(lineNumbers(line).unitFactor);
  /**
   * What is returned beyond these bill lines, in base units. Quantities are stored with four decimals of their own unit:
   * 5 of 12 pieces are 0.4167 boxes, i.e. 5.0004 pieces. So each line may be off by half of its last decimal.
   */
  const excess = (billed: readonly ReturnableLine[]) => {
    const returnLines = billed.flatMap(({ id }) => returnLinesOf.get(id) ?? []);
    const billLines = billed.map(({ line }) => line);
    const total = (lines: readonly EditorLine[]) => sum(lines.map((line) => inBase(lineNumbers(line).qty, line)));
    const roundedMost = sum([...returnLines, ...billLines].map((line) => inBase(QTY_ROUNDED_MOST, line)));
    return total(returnLines).minus(total(billLines)).minus(roundedMost);
  };
  // This runs on every key press. The slow comparison of all lines is only needed if the return has more than is left
  // of some bill line.
  if (!returning.lines.some((own) => excess([own]).gt(0))) return [];
  const isOver = (own: ReturnableLine) => {
    const worth = unitWorth(own);
    const most = lineNumbers(own.line).unitFactor.times(PRICE_ROUNDED_MOST);
    const isAlike = (other: ReturnableLine) =>
      sameGoods(other.line, own.line) && unitWorth(other).minus(worth).abs().lte(most);
    return excess(returning.lines.filter(isAlike)).gt(0);
  };
  const over = new Set<string | null>(returning.lines.filter(isOver).map(({ id }) => id));
  return goods.filter(({ sourceLineId, priceAuto }) => over.has(sourceLineId) && priceAuto !== false);
}

/**
 * Lines of a return with more goods than the bill has left. A stored return is accepted while its goods stay the same.
 */
export function linesAboveBilled(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const billedReturnLines = liveGoods(state).filter(isBilledBy(returning));
  const { above } = goodsLeft(
    billedGoods(returning),
    billedReturnLines.map((line) => goodsOf(line.key, line)),
  );
  return state.lines.filter(({ key }) => above.has(key));
}

/** Lines of a return that match no line of its bill, e.g. because their item or batch is not on the bill. */
export function linesNotBilled(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const isBilled = isBilledBy(returning);
  return liveGoods(state).filter((line) => !isBilled(line));
}

/** Whether the total of a return is higher than the amount that is left to return of its bill, apart from rounding. */
export const isAboveBillTotal = ({ returning }: Pick<EditorState, 'returning'>, rupees: string): boolean =>
  returning !== null && toDecimal(rupees).minus(returning.total).gt(returning.roundOffMost);
