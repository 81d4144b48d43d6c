import { Decimal, sum, zero } from '../money/decimal';

/** A batch with its quantity, or the serial number of one piece. */
export interface NamedGoods {
  readonly id: string;
  readonly qty: Decimal;
}

/** What there is of an item, its opening stock included, and how much of each name came and went otherwise. */
interface GoodsThere {
  readonly stock: Decimal;
  readonly besides: readonly NamedGoods[];
}

const total = (names: readonly NamedGoods[]) => sum(names.map(({ qty }) => qty));

/** What lies there under a name. A number that was typed when it was sold, and never entered, lacks its piece: it takes none. */
function namedOf(names: readonly NamedGoods[]): Decimal {
  const byName = Map.groupBy(names, ({ id }) => id);
  return sum([...byName.values()].map((moves) => Decimal.max(total(moves), zero)));
}

/**
 * By how much an opening stock grows when other batches or serial numbers are entered for it. Those name the goods first that
 * lie there without a name: an item may be followed by number only since its third week. Where all have one, what is entered
 * more has come to light, and what is taken out takes its goods along.
 */
export function openingChange(
  { stock, besides }: GoodsThere,
  before: readonly NamedGoods[],
  after: readonly NamedGoods[],
): Decimal {
  if (stock.lte(namedOf([...besides, ...before]))) return total(after).minus(total(before));
  return Decimal.max(namedOf([...besides, ...after]).minus(stock), zero);
}
