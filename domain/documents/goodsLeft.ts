import { factorOrOne } from '../items/unitConversion';
import { Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';

/** A line of a bill, or of one of its returns. */
export interface GoodsLine {
  readonly id: string;
  /** Null for goods that were typed by hand. They are compared by name. */
  readonly itemId: string | null;
  readonly name: string;
  /**
   * Only used for a line of a return: id of the bill line whose goods are returned. Null if the return line names no
   * bill line, as on older returns.
   */
  readonly sourceLineId: string | null;
  readonly qty: Decimal;
  readonly freeQty: Decimal;
  /** Line units in one base unit, e.g. 12 when the line counts the pieces of a box. */
  readonly unitFactor: Decimal;
  readonly unitPrice: Decimal;
  /** Discount on the whole line. */
  readonly discount?: Decimal | null;
  readonly batchId?: string | null;
  readonly serialNos?: readonly string[];
  /** All taxes of the line together, in percent. */
  readonly taxRate?: Decimal;
  readonly itc?: string;
}

export interface GoodsLeft {
  /** In the unit of the bill line. */
  readonly qty: Decimal;
  readonly freeQty: Decimal;
}

/** Converts a quantity of a line to base units. */
export const inBase = (qty: Decimal, line: GoodsLine) => quotient(qty, factorOrOne(line.unitFactor));
/**
 * Converts a quantity in base units to the line's unit. Rounded, so that twelve pieces, each a rounded twelfth of a
 * box, make a whole box.
 */
const inUnit = (base: Decimal, line: GoodsLine) =>
  Rounding.round(base.times(factorOrOne(line.unitFactor)), Rounding.line);

/** A bill line with the quantity that was not returned yet, in base units. */
interface Place {
  readonly line: GoodsLine;
  readonly likeness: Likeness;
  qty: Decimal;
  freeQty: Decimal;
  /** Whether a return that does not name this line may have taken goods from it. */
  guessed: boolean;
}

/** Price of a base unit after discount. */
export function netPrice({ unitPrice, discount, qty, unitFactor }: GoodsLine): Decimal {
  const net = discount && qty.gt(0) ? unitPrice.minus(quotient(discount, qty)) : unitPrice;
  return net.times(factorOrOne(unitFactor));
}

/**
 * Values by which returned goods are matched to a bill line. The price is a plain number, since a `Decimal` is slow to
 * compare.
 */
interface Likeness {
  /** In paise. */
  readonly price: number;
  readonly tax: string;
  readonly hasFree: boolean;
}
const likenessOf = (line: GoodsLine): Likeness => ({
  // Rounded, since the discount of returned goods can differ from the bill's in the last digit.
  price: Rounding.round(netPrice(line), Rounding.minor).times(100).toNumber(),
  tax: `${line.taxRate ?? zero} ${line.itc ?? ''}`,
  hasFree: !line.freeQty.isZero(),
});

/** Prices that differ by a paisa also count as similar, since they may only be rounded differently. */
const priceRank = (one: number, other: number) => (one === other ? 4 : Math.abs(one - other) <= 1 ? 2 : 0);

/**
 * Sorts bill lines with the same item by how well they match returned goods: first by batch or serial number, then by
 * tax, then by price.
 */
function bestMatchFirst(places: readonly Place[], returnLine: GoodsLine): Place[] {
  const { price, tax, hasFree } = likenessOf(returnLine);
  const serials = new Set(returnLine.serialNos);
  const ranked = Map.groupBy(places, ({ line, likeness }) => {
    const isSameBatchOrSerial =
      (returnLine.batchId && line.batchId === returnLine.batchId) || line.serialNos?.some((no) => serials.has(no));
    const rank = (isSameBatchOrSerial ? 16 : 0) + (likeness.tax === tax ? 8 : 0) + priceRank(likeness.price, price);
    // Among lines that match equally well, a return with free goods prefers a line with free goods, and a return
    // without free goods prefers a line without them. Otherwise, a return without free goods could use up all paid
    // goods of a line that also has free goods. These free goods could then no longer be returned, because free goods
    // cannot be returned on their own.
    return rank + (likeness.hasFree === hasFree ? 1 : 0);
  });
  return [...ranked].sort(([a], [b]) => b - a).flatMap(([, matches]) => matches);
}

const goodsKey = ({ itemId, name }: GoodsLine) => JSON.stringify(itemId === null ? [name.trim()] : itemId);

/**
 * Compares a bill with its returns. Returned goods are matched to the bill line that their return line refers to, or
 * else to lines with the same goods.
 */
export function goodsLeft(
  billed: readonly GoodsLine[],
  returned: readonly GoodsLine[],
): {
  /** Goods that were not returned yet, by id of the bill line. */
  readonly left: ReadonlyMap<string, GoodsLeft>;
  /** Quantity that was returned beyond the bill, in base units. */
  readonly excess: Decimal;
  /** Ids of the return lines that cause the excess. */
  readonly above: ReadonlySet<string>;
  /** Id of the best matching bill line, by id of the return line. */
  readonly from: ReadonlyMap<string, string>;
} {
  const open = new Map<string, Place>(
    billed.map((line) => [
      line.id,
      {
        line,
        likeness: likenessOf(line),
        qty: inBase(line.qty, line),
        freeQty: inBase(line.freeQty, line),
        guessed: false,
      },
    ]),
  );
  const byGoods = Map.groupBy(open.values(), ({ line }) => goodsKey(line));
  const above = new Set<string>();
  const from = new Map<string, string>();
  let excess = zero;

  function subtractReturned(part: 'qty' | 'freeQty') {
    const take = (rest: Decimal, places: readonly Place[], returnLine: GoodsLine) => {
      let unmatched = rest;
      for (const place of places) {
        if (unmatched.isZero()) break;
        const taken = Decimal.min(unmatched, place[part]);
        if (taken.gt(0) && !from.has(returnLine.id)) from.set(returnLine.id, place.line.id);
        place[part] = place[part].minus(taken);
        unmatched = unmatched.minus(taken);
      }
      return unmatched;
    };
    // First, each return line is subtracted from the bill line that it refers to. Otherwise other return lines with
    // similar goods could use up this bill line.
    const openReturns = returned.map((returnLine) => {
      const namedPlace = open.get(returnLine.sourceLineId ?? '');
      // The bill line may have been changed to another item since.
      const ownPlace = namedPlace?.line.itemId === returnLine.itemId ? namedPlace : undefined;
      return {
        returnLine,
        ownPlace,
        rest: take(inBase(returnLine[part], returnLine), ownPlace ? [ownPlace] : [], returnLine),
      };
    });
    for (const { returnLine, ownPlace, rest } of openReturns) {
      // Skips returned goods that were already subtracted from their own bill line. The search for similar lines is
      // slow: a bill can have one item on 200 lines, each with a serial number.
      if (rest.isZero()) continue;
      const sameGoods = byGoods.get(goodsKey(returnLine)) ?? [];
      // Goods that were typed by hand and are not on the bill cannot be checked: they may be anything.
      if (!ownPlace && returnLine.itemId === null && sameGoods.length === 0) continue;
      const unused = sameGoods.filter((place) => !place[part].isZero());
      const unmatched = take(rest, bestMatchFirst(unused, returnLine), returnLine);
      if (part === 'qty') for (const place of unused) place.guessed = true;
      // Ignores differences that are only due to rounding in one of the units. With bags of 25 kilos, for example,
      // 20.727 kilos are stored as 0.8291 bags, which are 20.7275 kilos.
      if ([returnLine, ...sameGoods.map(({ line }) => line)].some((line) => inUnit(unmatched, line).isZero())) continue;
      excess = excess.plus(unmatched);
      if (!Rounding.round(unmatched, Rounding.line).isZero()) above.add(returnLine.id);
    }
  }
  subtractReturned('qty');
  subtractReturned('freeQty');
  // If returned goods were matched by a guess, a line may have only free goods left. Free goods cannot be returned on
  // their own, so they are moved to an equal line that still has paid goods.
  for (const place of open.values()) {
    if (!place.guessed || !place.qty.isZero() || place.freeQty.isZero()) continue;
    const { price, tax } = place.likeness;
    const otherPlace = byGoods
      .get(goodsKey(place.line))
      ?.find(({ qty, likeness }) => qty.gt(0) && likeness.price === price && likeness.tax === tax);
    if (!otherPlace) continue;
    otherPlace.freeQty = otherPlace.freeQty.plus(place.freeQty);
    place.freeQty = zero;
  }
  const remaining = [...open].map(
    ([id, { line, qty, freeQty }]) => [id, { qty: inUnit(qty, line), freeQty: inUnit(freeQty, line) }] as const,
  );
  return { left: new Map(remaining), excess: Rounding.round(excess, Rounding.line), above, from };
}

/**
 * Whether all paid goods of a bill were returned. Free goods that were kept do not count, since they cannot be returned
 * on their own.
 */
export const nothingLeft = (remaining: ReadonlyMap<string, GoodsLeft>): boolean =>
  sum([...remaining.values()].map(({ qty }) => qty)).isZero();
