import { taxFactor } from '../gst/pricing';
import { factorOrOne } from '../items/unitConversion';
import { Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';
import { fold } from '../stock/fold';
import { type GoodsLine, goodsLeft, inBase, netPrice } from './goodsLeft';

/** A line with goods, and the terms that they were sold or bought on. */
export interface AgreedGoods extends GoodsLine {
  readonly discountPct: Decimal | null;
  /** Whether the unit price includes tax. */
  readonly inclusive: boolean;
  /** Tax in percent that a price with tax includes. 0 if the line has no GST. */
  readonly heldRate: Decimal;
  /** Describes the line's taxes and input tax credit as text, so that two lines can be compared. */
  readonly taxes: string;
  /** How many serial numbers the line can have. */
  readonly pieces: Decimal;
}

/**
 * A line with the price of its base unit, without tax and after discount. The price is computed once, since the lines
 * of a long bill are compared many times.
 */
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

/** Whether two lines have the same taxes, and also the same net price per unit or the same typed price and discount. */
function isAgreedAlike({ line: one, netPrice }: Priced, { line: other, netPrice: otherPrice }: Priced): boolean {
  if (one.taxes !== other.taxes) return false;
  // Compares the net prices first, since the typed price changes when the user switches the bill to prices with tax.
  const difference = netPrice.minus(otherPrice).abs();
  if (difference.lte(paisa.times(factorOrOne(one.unitFactor)))) return true;
  // Then compares the typed prices and discounts, since a fixed discount in rupees changes the net price when the
  // quantity changes.
  const isSamePrice = one.unitPrice.eq(other.unitPrice) && one.unitFactor.eq(other.unitFactor);
  const isSameDiscount = one.discountPct
    ? isSameAmount(one.discountPct, other.discountPct)
    : isSameAmount(one.discount, other.discount);
  return isSamePrice && isSameDiscount && one.inclusive === other.inclusive;
}

/** The bill lines with returned goods, each with the returned quantity in base units. */
export function returnedLines<Goods extends GoodsLine>(billed: readonly Goods[], returned: readonly GoodsLine[]) {
  if (returned.length === 0) return [];
  const { left } = goodsLeft(billed, returned);
  return billed.flatMap((line) => {
    const returnedQty = inBase(line.qty.minus(left.get(line.id)?.qty ?? line.qty), line);
    return returnedQty.gt(0) ? [{ line, returnedQty }] : [];
  });
}

/** Whether a changed bill still contains the returned goods, at the same price and with the same taxes as before. */
export function keepsReturnedGoods(
  before: readonly AgreedGoods[],
  after: readonly AgreedGoods[],
  returned: readonly GoodsLine[],
): boolean {
  const places = after.map((line) => ({ ...priced(line), qty: inBase(line.qty, line) }));
  // Goods that were typed by hand have no item id. Their names are not compared, since they may have been changed.
  const byItem = Map.groupBy(places, ({ line }) => line.itemId);
  return returnedLines(before, returned).every(({ line, returnedQty }) => {
    const sold = priced(line);
    let rest = returnedQty;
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
 * Counts the returned serial numbers that are not on the bill, or that were returned more than once. A unit that was
 * billed without a serial number may be returned with any number.
 */
export function unknownSerials(billed: readonly AgreedGoods[], returned: readonly GoodsLine[]): number {
  const numbered = returned.filter(({ itemId, serialNos = [] }) => itemId && serialNos.length > 0);
  if (numbered.length === 0) return 0;
  const linesOf = Map.groupBy(billed, ({ itemId }) => itemId);
  const returnedByItem = Map.groupBy(numbered, ({ itemId }) => itemId);
  return [...returnedByItem].reduce((all, [itemId, returnLines]) => {
    const lines = linesOf.get(itemId) ?? [];
    const known = new Set(lines.flatMap(({ serialNos = [] }) => serialNos.map(fold)));
    const unknownNumbers = returnLines
      .flatMap(({ serialNos = [] }) => serialNos.map(fold))
      // Each serial number of the bill can be returned once.
      .filter((serialNo) => !known.delete(serialNo));
    const withoutNumber = sum(
      lines.map(({ pieces, serialNos = [] }) => Decimal.max(pieces.minus(serialNos.length), 0)),
    );
    return all + Math.max(unknownNumbers.length - withoutNumber.ceil().toNumber(), 0);
  }, 0);
}
