import { taxFactor } from '../gst/pricing';
import { factorOrOne } from '../items/unitConversion';
import { Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';
import { fold } from '../stock/fold';
import { type GoodsLine, goodsLeft, inBase, netPrice } from './goodsLeft';

/** Goods on a document, with all that was agreed on them. */
export interface AgreedGoods extends GoodsLine {
  readonly discountPct: Decimal | null;
  /** The price holds its tax. */
  readonly inclusive: boolean;
  /** The percent of tax that such a price holds. */
  readonly heldRate: Decimal;
  /** Names its taxes and its input credit: two lines that differ in either differ here. */
  readonly taxes: string;
  /** The serial numbers that there is room for. */
  readonly pieces: Decimal;
}

/** A line with what its base unit came to without tax and discount. A long bill compares each with many. */
interface Priced {
  readonly line: AgreedGoods;
  readonly netPrice: Decimal;
}

function priced(line: AgreedGoods): Priced {
  const { inclusive, heldRate } = line;
  return { line, netPrice: quotient(netPrice(line), inclusive ? taxFactor(heldRate) : 1) };
}

const isSameAmount = (one: Decimal | null | undefined, other: Decimal | null | undefined) =>
  (one ?? zero).eq(other ?? zero);

const paisa = new Decimal('0.01');

/**
 * Sold alike: to the paisa a piece, or as it was typed. Rupees off the whole line stay when its quantity changes, and switching
 * the bill to prices with tax leaves what the customer pays.
 */
function isAgreedAlike({ line: one, netPrice }: Priced, { line: other, netPrice: otherPrice }: Priced): boolean {
  if (one.taxes !== other.taxes) return false;
  const difference = netPrice.minus(otherPrice).abs();
  if (difference.lte(paisa.times(factorOrOne(one.unitFactor)))) return true;
  const isSamePrice = one.unitPrice.eq(other.unitPrice) && one.unitFactor.eq(other.unitFactor);
  const isSameDiscount = one.discountPct
    ? isSameAmount(one.discountPct, other.discountPct)
    : isSameAmount(one.discount, other.discount);
  return isSamePrice && isSameDiscount && one.inclusive === other.inclusive;
}

/** The lines of a bill of which something came back, with how much of each, in base units. */
export function linesBack<Goods extends GoodsLine>(billed: readonly Goods[], returned: readonly GoodsLine[]) {
  if (returned.length === 0) return [];
  const { left } = goodsLeft(billed, returned);
  return billed.flatMap((line) => {
    const back = inBase(line.qty.minus(left.get(line.id)?.qty ?? line.qty), line);
    return back.gt(0) ? [{ line, back }] : [];
  });
}

/** Whether a bill, written anew, still has what came back of it as it was sold. */
export function keepsWhatCameBack(
  before: readonly AgreedGoods[],
  after: readonly AgreedGoods[],
  returned: readonly GoodsLine[],
): boolean {
  const places = after.map((line) => ({ ...priced(line), qty: inBase(line.qty, line) }));
  // What was written in by hand may be named otherwise by now.
  const byItem = Map.groupBy(places, ({ line }) => line.itemId);
  return linesBack(before, returned).every(({ line, back }) => {
    const sold = priced(line);
    let rest = back;
    for (const place of byItem.get(line.itemId) ?? []) {
      if (rest.isZero()) break;
      if (place.qty.isZero() || !isAgreedAlike(sold, place)) continue;
      const taken = Decimal.min(rest, place.qty);
      place.qty = place.qty.minus(taken);
      rest = rest.minus(taken);
    }
    return Rounding.round(rest, Rounding.line).isZero();
  });
}

/**
 * How many serial numbers came back that the bill does not have, or has but once. A piece that was billed without its number
 * may be any.
 */
export function strangeSerials(billed: readonly AgreedGoods[], returned: readonly GoodsLine[]): number {
  const numbered = returned.filter(({ itemId, serialNos = [] }) => itemId && serialNos.length > 0);
  if (numbered.length === 0) return 0;
  const linesOf = Map.groupBy(billed, ({ itemId }) => itemId);
  const back = Map.groupBy(numbered, ({ itemId }) => itemId);
  return [...back].reduce((all, [itemId, notes]) => {
    const lines = linesOf.get(itemId) ?? [];
    const known = new Set(lines.flatMap(({ serialNos = [] }) => serialNos.map(fold)));
    const strange = notes
      .flatMap(({ serialNos = [] }) => serialNos.map(fold))
      // Once it has come back, the bill has it no more.
      .filter((serialNo) => !known.delete(serialNo));
    const unnamed = sum(lines.map(({ pieces, serialNos = [] }) => Decimal.max(pieces.minus(serialNos.length), 0)));
    return all + Math.max(strange.length - unnamed.ceil().toNumber(), 0);
  }, 0);
}
