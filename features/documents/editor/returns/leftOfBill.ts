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

/** Rupees off a whole line may leave pieces that were sold alike a part of a paisa apart, and a dozen of them twelve times as far. */
const PRICE_ROUNDED_MOST = 0.01;

const liveGoods = ({ lines }: Pick<EditorState, 'lines'>) =>
  lines.filter((line) => line.kind === 'item' && isLiveLine(line));

/** Names the goods on a return, whatever else it says. Lines that were entered afresh are others. */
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

/** How much of each line of the bill comes back, 1 for all that is left of it. */
export function partsBack(state: Pick<EditorState, 'lines'>, bill: ReturningBill): Decimal[] {
  const billed = new Map(bill.lines.map((line) => [line.id as string | null, line]));
  const back = new Map<string, Decimal>();
  for (const line of state.lines) {
    const from = billed.get(line.sourceLineId);
    if (!from || !sameGoods(line, from.line)) continue;
    const own = lineNumbers(line);
    const part = inUnit(own.qty, own, lineNumbers(from.line));
    back.set(from.id, (back.get(from.id) ?? zero).plus(part));
  }
  const lefts = bill.lines.map(({ line }) => lineNumbers(line).qty);
  const parts = bill.lines.map(({ id }) => Rounding.round(back.get(id) ?? zero, Rounding.line));
  if (parts.some((part, at) => part.gt(lefts[at] ?? zero))) {
    // What is typed beyond one line of the bill is from another with the same goods.
    const { left } = goodsLeft(
      billedGoods(bill),
      liveGoods(state).map((line) => goodsOf(line.key, line)),
    );
    for (const [at, { id }] of bill.lines.entries()) parts[at] = (lefts[at] ?? zero).minus(left.get(id)?.qty ?? zero);
  }
  return parts.map((part, at) => {
    const left = lefts[at] ?? zero;
    return left.isZero() || part.gte(left) ? new Decimal(1) : part.div(left);
  });
}

/** The last of the bill's goods come back with this return. */
export const returnsTheRest = (state: Pick<EditorState, 'lines' | 'returning'>): boolean =>
  state.returning !== null && partsBack(state, state.returning).every((part) => part.eq(1));

/** What a base unit of a line of the bill came to, with its tax. */
function unitWorth({ line, worth }: ReturnableLine): Decimal {
  const { qty, unitFactor } = lineNumbers(line);
  return qty.isZero() ? zero : amountOrZero(worth).times(unitFactor).div(qty);
}

/**
 * The lines that take back more than their own line of the bill has left, where the bill has the others at another price: three
 * that were sold at 70 must not come back at the 80 of the fourth.
 */
export function linesBeyondTheirPrice(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const goods = liveGoods(state);
  const inBase = (line: EditorLine) => lineNumbers(line).qty.div(lineNumbers(line).unitFactor);
  const backOf = Map.groupBy(goods, ({ sourceLineId }) => sourceLineId);
  const excess = (billed: readonly ReturnableLine[]) =>
    sum(billed.flatMap(({ id, line }) => [...(backOf.get(id) ?? []).map(inBase), inBase(line).negated()]));
  // Each key asks again, and hardly ever is there a line to compare with all others.
  if (!returning.lines.some((own) => excess([own]).gt(0))) return [];
  const isOver = (own: ReturnableLine) => {
    const worth = unitWorth(own);
    const { unitFactor } = lineNumbers(own.line);
    const most = unitFactor.times(PRICE_ROUNDED_MOST);
    const isAlike = (other: ReturnableLine) =>
      sameGoods(other.line, own.line) && unitWorth(other).minus(worth).abs().lte(most);
    // What is left of a box is told to four places of the box, which is more than that of its pieces.
    const inLarger = excess(returning.lines.filter(isAlike)).times(Decimal.min(unitFactor, 1));
    return Rounding.round(inLarger, Rounding.line).gt(0);
  };
  const over = new Set<string | null>(returning.lines.filter(isOver).map(({ id }) => id));
  return goods.filter(({ sourceLineId, priceAuto }) => over.has(sourceLineId) && priceAuto !== false);
}

/** The lines that take back more than the bill has left, as the books count it. An older return may hold some: it stays. */
export function linesAboveBilled(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const back = liveGoods(state).filter(isBilledBy(returning));
  const { above } = goodsLeft(
    billedGoods(returning),
    back.map((line) => goodsOf(line.key, line)),
  );
  return state.lines.filter(({ key }) => above.has(key));
}

/** The lines whose goods, or whose serial numbers, the bill does not have. */
export function linesNotBilled(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const isBilled = isBilledBy(returning);
  return liveGoods(state).filter((line) => !isBilled(line));
}

/** Whether a return that comes to so much gives back more money than its bill has left, however its parts were rounded. */
export const isAboveBillTotal = ({ returning }: Pick<EditorState, 'returning'>, rupees: string): boolean =>
  returning !== null && toDecimal(rupees).minus(returning.total).gt(returning.roundOffMost);
