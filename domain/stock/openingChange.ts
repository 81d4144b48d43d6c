import { Decimal, sum, zero } from '../money/decimal';

/** The quantity of a batch, or one piece with a serial number. `id` identifies the batch or serial number. */
export interface NamedGoods {
  readonly id: string;
  readonly qty: Decimal;
}

/**
 * `stock` is the item's whole stock, including its opening stock. `besides` lists the batches or serial numbers of all
 * movements except the opening stock, with their net quantities.
 */
interface ExistingGoods {
  readonly stock: Decimal;
  readonly besides: readonly NamedGoods[];
}

const total = (names: readonly NamedGoods[]) => sum(names.map(({ qty }) => qty));

/**
 * The part of the stock that has a batch or serial number. A number with negative stock counts as 0, e.g. if it was
 * typed on a sale but never entered as stock.
 */
function namedQty(names: readonly NamedGoods[]): Decimal {
  const byName = Map.groupBy(names, ({ id }) => id);
  return sum([...byName.values()].map((moves) => Decimal.max(total(moves), zero)));
}

/**
 * Returns by how much the opening stock changes when its batches or serial numbers are edited.
 * If the item's whole stock already has batches or serial numbers, the opening stock changes by the quantity that was
 * added or removed.
 * If part of the stock has none, added batches or serial numbers are assigned to that part, and removed ones change
 * nothing. The opening stock rises only if the stock with a batch or serial number would now exceed the whole stock,
 * and then by the difference.
 */
export function openingChange(
  { stock, besides }: ExistingGoods,
  before: readonly NamedGoods[],
  after: readonly NamedGoods[],
): Decimal {
  if (stock.lte(namedQty([...besides, ...before]))) return total(after).minus(total(before));
  return Decimal.max(namedQty([...besides, ...after]).minus(stock), zero);
}
