import { Decimal, sum, zero } from '../money/decimal';

/** The quantity of a batch, or one piece with its serial number. `id` is that of the batch or the number. */
export interface NamedGoods {
  readonly id: string;
  readonly qty: Decimal;
}

/**
 * `stock` is the item's whole stock, including its opening stock. `besides` holds the net quantity of each batch or
 * serial number from all other movements.
 */
interface ExistingGoods {
  readonly stock: Decimal;
  readonly besides: readonly NamedGoods[];
}

const total = (names: readonly NamedGoods[]) => sum(names.map(({ qty }) => qty));

/**
 * The part of the stock that has a batch or serial number. A number with negative stock counts as 0: it was typed on a
 * sale, but never entered as stock.
 */
function namedQty(names: readonly NamedGoods[]): Decimal {
  const byName = Map.groupBy(names, ({ id }) => id);
  return sum([...byName.values()].map((moves) => Decimal.max(total(moves), zero)));
}

/**
 * How much an opening stock changes when its batches or serial numbers are edited. If some of the stock has no number
 * yet, e.g. because numbers are only tracked since last week, new numbers are given to that stock first, and only
 * further ones add stock. If all stock has numbers, an added number adds stock, and a removed one removes it.
 */
export function openingChange(
  { stock, besides }: ExistingGoods,
  before: readonly NamedGoods[],
  after: readonly NamedGoods[],
): Decimal {
  if (stock.lte(namedQty([...besides, ...before]))) return total(after).minus(total(before));
  return Decimal.max(namedQty([...besides, ...after]).minus(stock), zero);
}
