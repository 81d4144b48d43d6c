import { factorOrOne } from '../items/unitConversion';
import { Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';

/** A line of a bill, or of one of its returns. */
export interface GoodsLine {
  readonly id: string;
  /** Null for goods that were written in by hand: they are known by their name. */
  readonly itemId: string | null;
  readonly name: string;
  /** On a return, the line of the bill that it takes back; older returns name only their bill. */
  readonly sourceLineId: string | null;
  readonly qty: Decimal;
  readonly freeQty: Decimal;
  /** Units of the line in one base unit. */
  readonly unitFactor: Decimal;
  readonly unitPrice: Decimal;
  /** Off the whole line. */
  readonly discount?: Decimal | null;
  readonly batchId?: string | null;
  readonly serialNos?: readonly string[];
  /** Of all its taxes together, in percent. */
  readonly taxRate?: Decimal;
  readonly itc?: string;
}

export interface GoodsLeft {
  /** In the unit of the bill's line. */
  readonly qty: Decimal;
  readonly freeQty: Decimal;
}

/** Counted in base units. */
export const inBase = (qty: Decimal, line: GoodsLine) => quotient(qty, factorOrOne(line.unitFactor));
/** Twelve pieces that came back one by one are a whole box, though each was a twelfth with a rounded last digit. */
const inUnit = (base: Decimal, line: GoodsLine) =>
  Rounding.round(base.times(factorOrOne(line.unitFactor)), Rounding.line);

/** A line of the bill with what is left of it, in base units. */
interface Place {
  readonly line: GoodsLine;
  readonly likeness: Likeness;
  qty: Decimal;
  freeQty: Decimal;
  /** Goods that do not name it were taken from it. */
  guessed: boolean;
}

/** What a base unit came to. */
export function netPrice({ unitPrice, discount, qty, unitFactor }: GoodsLine): Decimal {
  const net = discount && qty.gt(0) ? unitPrice.minus(quotient(discount, qty)) : unitPrice;
  return net.times(factorOrOne(unitFactor));
}

/** By what a returned line is known among several with its goods. No decimals: a long return compares each with each. */
interface Likeness {
  /** Paise. */
  readonly price: number;
  readonly tax: string;
  readonly hasFree: boolean;
}
const likenessOf = (line: GoodsLine): Likeness => ({
  // A part of a line has its discount to another last digit. Four pieces out of a box are like the box, not like loose ones.
  price: Rounding.round(netPrice(line), Rounding.minor).times(100).toNumber(),
  tax: `${line.taxRate ?? zero} ${line.itc ?? ''}`,
  hasFree: !line.freeQty.isZero(),
});

/** That other last digit may lie on the other side of half a paisa. */
const priceRank = (one: number, other: number) => (one === other ? 4 : Math.abs(one - other) <= 1 ? 2 : 0);

/**
 * Of several lines with one item, those that the goods are from come first: of their batch or serial numbers, then with
 * their tax, then at their price. Of two that are alike, the one with free goods keeps them for the last part of it, as long
 * as it can.
 */
function likestFirst(places: readonly Place[], back: GoodsLine): Place[] {
  const { price, tax, hasFree } = likenessOf(back);
  const serials = new Set(back.serialNos);
  const ranked = Map.groupBy(places, ({ line, likeness }) => {
    const isOfThem = (back.batchId && line.batchId === back.batchId) || line.serialNos?.some((no) => serials.has(no));
    const rank = (isOfThem ? 16 : 0) + (likeness.tax === tax ? 8 : 0) + priceRank(likeness.price, price);
    return rank + (likeness.hasFree === hasFree ? 1 : 0);
  });
  return [...ranked].sort(([a], [b]) => b - a).flatMap(([, alike]) => alike);
}

const goodsKey = ({ itemId, name }: GoodsLine) => JSON.stringify(itemId === null ? [name.trim()] : itemId);

/**
 * What of a bill has not come back yet, by its line; how much more came back than it held, in base units; the ids of the lines
 * that took it; and by the id of each returned line, the line of the bill that it is from. A return that names no line of the
 * bill counts by its goods: so do older ones, and those of a bill that was edited since, whose lines are new.
 */
export function goodsLeft(
  billed: readonly GoodsLine[],
  returned: readonly GoodsLine[],
): {
  readonly left: ReadonlyMap<string, GoodsLeft>;
  readonly excess: Decimal;
  readonly above: ReadonlySet<string>;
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

  function takeBack(part: 'qty' | 'freeQty') {
    const take = (rest: Decimal, places: readonly Place[], back: GoodsLine) => {
      let left = rest;
      for (const place of places) {
        if (left.isZero()) break;
        const taken = Decimal.min(left, place[part]);
        if (taken.gt(0) && !from.has(back.id)) from.set(back.id, place.line.id);
        place[part] = place[part].minus(taken);
        left = left.minus(taken);
      }
      return left;
    };
    // Whoever names a line comes first: goods that only look like its own must not take its place.
    const rests = returned.map((back) => {
      const named = open.get(back.sourceLineId ?? '');
      // Somebody may have put another item on the line.
      const own = named?.line.itemId === back.itemId ? named : undefined;
      return { back, own, rest: take(inBase(back[part], back), own ? [own] : [], back) };
    });
    for (const { back, own, rest: more } of rests) {
      // A bill may have one item on 200 lines, each with a serial number: only what names none is looked for among them.
      if (more.isZero()) continue;
      const same = byGoods.get(goodsKey(back)) ?? [];
      // What was written in by hand, and is not on the bill, may be anything.
      if (!own && back.itemId === null && same.length === 0) continue;
      const unused = same.filter((place) => !place[part].isZero());
      const rest = take(more, likestFirst(unused, back), back);
      if (part === 'qty') for (const place of unused) place.guessed = true;
      // 20.727 kilos are 0.8291 bags: the last digit of a large unit is more than that of the item's own.
      if ([back, ...same.map(({ line }) => line)].some((line) => inUnit(rest, line).isZero())) continue;
      excess = excess.plus(rest);
      if (!Rounding.round(rest, Rounding.line).isZero()) above.add(back.id);
    }
  }
  takeBack('qty');
  takeBack('freeQty');
  // Two pieces may have been of two lines, and emptied one of them here: its free goods come with the last of the other.
  for (const place of open.values()) {
    if (!place.guessed || !place.qty.isZero() || place.freeQty.isZero()) continue;
    const { price, tax } = place.likeness;
    const alike = byGoods
      .get(goodsKey(place.line))
      ?.find(({ qty, likeness }) => qty.gt(0) && likeness.price === price && likeness.tax === tax);
    if (!alike) continue;
    alike.freeQty = alike.freeQty.plus(place.freeQty);
    place.freeQty = zero;
  }
  const left = [...open].map(
    ([id, { line, qty, freeQty }]) => [id, { qty: inUnit(qty, line), freeQty: inUnit(freeQty, line) }] as const,
  );
  return { left: new Map(left), excess: Rounding.round(excess, Rounding.line), above, from };
}

/** Free goods come back with those that were paid for. A customer who kept them has no return of their own. */
export const nothingLeft = (left: ReadonlyMap<string, GoodsLeft>): boolean =>
  sum([...left.values()].map(({ qty }) => qty)).isZero();
