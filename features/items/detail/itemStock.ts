import { isoDate } from '@/core/calendar/calendar';
import type { GodownStock } from '@/data/stock/godownStock';
import type { ItemCostData } from '@/data/stock/itemCost';
import type { ReservedLine, ReservedStock } from '@/data/stock/stockQueries';
import { indiaTime } from '@/data/store/indiaTime';
import { type Decimal, sum, zero } from '@/domain/money/decimal';
import { compareText } from '@/domain/shared/compareText';
import { Fifo } from '@/domain/stock/fifo';

/** The stock reserved for open sale orders and challans in one godown, or in all if `branchId` is null. */
export function reservedIn(all: readonly ReservedLine[], branchId: string | null): ReservedStock {
  const lines = all.filter((line) => branchId === null || line.branchId === branchId);
  return { total: sum(lines.map(({ qty }) => qty)), lines };
}

export function reservedByGodown(lines: readonly ReservedLine[]): Map<string, Decimal> {
  const totals = new Map<string, Decimal>();
  for (const { branchId, qty } of lines) totals.set(branchId, qty.plus(totals.get(branchId) ?? zero));
  return totals;
}

/** The main godown, and all others with stock or reserved goods of the item. Negative stock counts, too. */
export function godownsInUse(stock: readonly GodownStock[], lines: readonly ReservedLine[]): GodownStock[] {
  const reservedQty = reservedByGodown(lines);
  return stock
    .map((godown) => ({ ...godown, reserved: reservedQty.get(godown.branchId) ?? zero }))
    .filter(({ isDefault, qty, reserved }) => isDefault || !qty.isZero() || !reserved.isZero());
}

/**
 * The day up to which stock is valued: today on the device or in India, whichever is later, to include the newest
 * entries.
 */
export function valuationDay(now: Date): string {
  const [onDevice, inIndia] = [isoDate(now), indiaTime(now.toISOString()).date];
  return compareText(onDevice, inIndia) > 0 ? onDevice : inIndia;
}

/** The value of an item's stock at the end of a day. If `branchId` is given, only this godown's share, by quantity. */
export function fifoStockValue(cost: ItemCostData, itemId: string, date: string, branchId: string | null): Decimal {
  const { at } = Fifo.run(cost.events, new Map([[itemId, cost.fallback]]), [date]);
  const snapshot = at.get(date)?.get(itemId) ?? null;
  if (branchId === null) return snapshot?.value ?? zero;
  const moves = cost.moves.filter((move) => move.branchId === branchId && move.date <= date);
  return Fifo.godownValue(snapshot, sum(moves.map(({ qty }) => qty)));
}
