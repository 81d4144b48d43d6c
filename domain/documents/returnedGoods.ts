import { Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';

/** A line of a bill, or of one of its returns. */
export interface GoodsLine {
  readonly id: string;
  /** Null for goods that were written in by hand. */
  readonly itemId: string | null;
  /** On a return, the line of the bill that it takes back; older returns name only their bill. */
  readonly sourceLineId: string | null;
  readonly qty: Decimal;
  readonly freeQty: Decimal;
  /** Units of the line in one base unit. */
  readonly unitFactor: Decimal;
}

export interface GoodsLeft {
  /** In the unit of the bill's line. */
  readonly qty: Decimal;
  readonly freeQty: Decimal;
}

const factorOf = ({ unitFactor }: GoodsLine) => (unitFactor.gt(0) ? unitFactor : new Decimal(1));
const inBase = (qty: Decimal, line: GoodsLine) => quotient(qty, factorOf(line));
/** Twelve pieces that came back one by one are a whole box, though each was a twelfth with a rounded last digit. */
const inUnit = (base: Decimal, line: GoodsLine) => Rounding.round(base.times(factorOf(line)), Rounding.line);

/**
 * What of a bill has not come back yet, by its line, and how much more came back than it held, in base units. A return that
 * names no line of the bill counts by its item.
 */
export function goodsLeft(
  billed: readonly GoodsLine[],
  returned: readonly GoodsLine[],
): { readonly left: ReadonlyMap<string, GoodsLeft>; readonly excess: Decimal } {
  const open = new Map(
    billed.map((line) => [line.id, { line, qty: inBase(line.qty, line), freeQty: inBase(line.freeQty, line) }]),
  );
  let excess = zero;
  const takeBack = (back: GoodsLine, part: 'qty' | 'freeQty') => {
    let rest = inBase(back[part], back);
    const own = open.get(back.sourceLineId ?? '');
    const sameItem = [...open.values()].filter(({ line }) => back.itemId !== null && line.itemId === back.itemId);
    for (const place of own ? [own, ...sameItem] : sameItem) {
      const taken = Decimal.min(rest, place[part]);
      place[part] = place[part].minus(taken);
      rest = rest.minus(taken);
    }
    if (own || back.itemId !== null) excess = excess.plus(rest);
  };
  for (const back of returned) takeBack(back, 'qty');
  for (const back of returned) takeBack(back, 'freeQty');
  const left = [...open].map(
    ([id, { line, qty, freeQty }]) => [id, { qty: inUnit(qty, line), freeQty: inUnit(freeQty, line) }] as const,
  );
  return { left: new Map(left), excess: Rounding.round(excess, Rounding.line) };
}

export const nothingLeft = (left: ReadonlyMap<string, GoodsLeft>): boolean =>
  sum([...left.values()].flatMap(({ qty, freeQty }) => [qty, freeQty])).isZero();
