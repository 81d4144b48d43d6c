import { type Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';
import { compareText } from '../shared/compareText';
import { type CostPart, Pool, type StockValue } from './fifoPool';

export interface FifoEvent {
  readonly id: string;
  /** YYYY-MM-DD. */
  readonly date: string;
  readonly time?: string;
  /** Orders events of the same date and time. */
  readonly seq: number;
  /** "opening", "purchase", "sale", "credit_note", "debit_note" or "adjustment"; any other kind moves nothing. */
  readonly kind: string;
  readonly docId?: string;
  readonly lineNo?: number;
  /** Id of the sale that a credit note belongs to, or of the purchase that a debit note belongs to. */
  readonly refDocId?: string;
  readonly itemId: string;
  /** In the item's base unit. Negative only for an adjustment that takes stock out. */
  readonly qty: Decimal;
  /**
   * Total cost of the goods of an opening stock, purchase or adjustment, or the total that a supplier credits for a
   * return.
   */
  readonly value: Decimal;
  /** The free part of `qty`. It lowers the cost per unit below the billed price. */
  readonly freeQty?: Decimal;
}

export interface FifoResult {
  /** Cost of each issue and of each sales return, by event id. */
  readonly cost: Map<string, Decimal>;
  /** Stock at the end of each snapshot date, by item id. */
  readonly at: Map<string, Map<string, StockValue>>;
}

/**
 * The order in which events are replayed. Opening stock comes first on its day, and a document's lines keep their
 * order.
 */
function eventCompare(a: FifoEvent, b: FifoEvent): number {
  return (
    compareText(a.date, b.date) ||
    Number(b.kind === 'opening') - Number(a.kind === 'opening') ||
    compareText(a.time ?? '', b.time ?? '') ||
    a.seq - b.seq ||
    compareText(a.docId ?? '', b.docId ?? '') ||
    (a.lineNo ?? 0) - (b.lineNo ?? 0) ||
    compareText(a.id, b.id)
  );
}

function isReceipt({ kind, qty }: FifoEvent): boolean {
  return kind === 'opening' || kind === 'purchase' || (kind === 'adjustment' && qty.gt(0));
}

/**
 * Unit cost of an item on a day: from the last receipt up to that day, else from the first later receipt, else
 * `fallback`. Receipts without a value are ignored.
 */
function lastCost(events: readonly FifoEvent[], day: string, fallback: Decimal): Decimal {
  const priced = events.filter((event) => isReceipt(event) && event.qty.gt(0) && !event.value.isZero());
  priced.sort(eventCompare);
  const last = priced.findLast(({ date }) => date <= day) ?? priced[0];
  return last ? quotient(last.value.abs(), last.qty) : fallback;
}

/** The billed price per unit. Free units do not count. */
function priceOf({ value, qty, freeQty = zero }: FifoEvent): Decimal {
  const paid = qty.abs().minus(freeQty);
  return paid.gt(0) ? quotient(value.abs(), paid) : zero;
}

const costOf = (parts: readonly CostPart[]) => sum(parts.map((part) => part.qty.times(part.unit)));

/**
 * Computes the cost of issues and the value of stock by first in, first out (FIFO), for any number of items.
 * `fallbacks` holds the unit cost of each item for units that are issued while none are in stock.
 */
function run(
  events: readonly FifoEvent[],
  fallbacks: ReadonlyMap<string, Decimal>,
  dates: readonly string[],
): FifoResult {
  const sorted = [...events].sort(eventCompare);
  const days = [...dates].sort();
  let nextDay = 0;
  const pools = new Map<string, Pool>();
  const issues = new Map<string, CostPart[]>();
  const returned = new Map<string, Decimal>();
  const at: FifoResult['at'] = new Map();

  const snapshot = (date: string) =>
    at.set(date, new Map(Array.from(pools, ([itemId, pool]) => [itemId, pool.value()])));
  const poolOf = (itemId: string) => {
    const pool = pools.get(itemId) ?? new Pool(fallbacks.get(itemId) ?? zero);
    pools.set(itemId, pool);
    return pool;
  };

  for (const event of sorted) {
    for (let day = days[nextDay]; day !== undefined && day < event.date; day = days[++nextDay]) snapshot(day);
    if (event.itemId === '' || event.qty.isZero()) continue;
    const pool = poolOf(event.itemId);
    const qty = event.qty.abs();
    const docId = event.docId ?? '';

    if (isReceipt(event)) pool.add(docId, qty, quotient(event.value.abs(), qty), priceOf(event));
    else if (event.kind === 'credit_note') returned.set(event.id, pool.receiveReturn(docId, qty, event.refDocId));
    else if (event.kind === 'sale') issues.set(event.id, pool.sell(docId, qty));
    else if (event.kind === 'debit_note') issues.set(event.id, pool.take(qty, event.refDocId, priceOf(event)));
    else if (event.kind === 'adjustment') issues.set(event.id, pool.take(qty));
  }
  for (const day of days.slice(nextDay)) snapshot(day);

  // The cost of issues is computed last, since a later receipt can cover an earlier shortage and change its cost.
  const cost = new Map<string, Decimal>();
  for (const [id, parts] of issues) cost.set(id, Rounding.round(costOf(parts), Rounding.minor));
  for (const [id, value] of returned) cost.set(id, Rounding.round(value, Rounding.minor));
  return { cost, at };
}

/** A godown's share of the value of an item's stock, in proportion to its quantity. */
function godownValue(snapshot: StockValue | null, godownQty: Decimal): Decimal {
  if (!snapshot || snapshot.qty.isZero()) return zero;
  const share = snapshot.value.times(godownQty).div(snapshot.qty).toDecimalPlaces(16);
  return Rounding.round(share, Rounding.minor);
}

export const Fifo = { run, lastCost, godownValue, eventCompare };
