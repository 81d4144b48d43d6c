import type { BillLeft } from '@/data/documents/billLeft';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import type { GoodsLeft } from '@/domain/documents/goodsLeft';
import type { MasterPrice, PriceList } from '@/domain/items/priceOnBill';
import { type Decimal, quotient, sum, zero } from '@/domain/money/decimal';
import { pointsOf } from '../loading/editorFromInvoice';
import { syncDiscount } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { lineQtyText, paiseAsRupees, twoPlacesOrBlank } from '../state/numberTexts';
import type { Shares } from './shares';

/** A line of the bill, with what is left of it to return. */
export interface ReturnableLine {
  readonly id: string;
  /** A line that returns all that is left, with price, discount, tax, tax credit and unit of the bill. */
  readonly line: EditorLine;
  /** The value, with tax, of all that is left of the line. */
  readonly worth: string;
}

/** What is left to return of a bill. The goods on the return that is being edited count as left. */
export interface ReturningBill {
  readonly placeOfSupply: string;
  readonly lines: readonly ReturnableLine[];
  readonly docDiscount: string;
  /** Loyalty points in hundredths. */
  readonly points: string;
  readonly total: string;
  /**
   * The largest round-off that the last return may get, so that all returns together come to exactly the bill's total.
   */
  readonly roundOffMost: string;
  readonly charges: readonly EditorLine[];
  /** All charges of the bill, including those that were returned. */
  readonly billedCharges: readonly EditorLine[];
  /** Whether the form was opened without some of the goods, e.g. a phone that was sold again since. */
  readonly leftOut: boolean;
  /** Whether the user typed charges. The editor then fills in none. */
  readonly chargesTyped: boolean;
  /** What the editor filled in. If the form has another value, the user typed it. */
  readonly filled: Pick<Shares, 'docDiscount' | 'loyaltyPoints'>;
  /**
   * The discount, points, charges and free goods of a stored return. They apply while its goods stay the same, so that
   * editing the notes does not round the amounts differently.
   */
  readonly stored: (Shares & { readonly goods: string }) | null;
  /**
   * Ids and versions of the bill's other returns when the form was filled, from `BillLeft.returnsKnown`. The save is
   * refused if they have changed since. Null if they are not known.
   */
  readonly known: string | null;
}

const worthOf = (line: InvoiceLine) => sum([line.taxable, line.cgst, line.sgst, line.igst, line.cess, line.other]);

/**
 * The prices of a bill line as a price list. On the return, this list replaces the item's own price list, so that a
 * change of the unit converts the price of the bill.
 */
const billPrices = ({ unitPrice, unitFactor, inclusive }: InvoiceLine): PriceList => ({
  retail: { price: unitPrice.times(unitFactor).toFixed(), inclusive },
  wholesale: null,
  party: null,
  mrpOff: null,
  batchMrp: null,
});

type Counted = Pick<InvoiceLine, 'qty' | 'unitFactor'>;

/** Divides the discount of a whole line by its quantity in base units. */
export const offEach = (discount: Decimal, { qty, unitFactor }: Counted, inclusive: boolean): MasterPrice => ({
  price: quotient(discount, qty).times(unitFactor).toFixed(),
  inclusive,
});

/**
 * The discount of a bill line per base unit. A discount that was typed in rupees for the whole line is divided by the
 * quantity, so that each return of some goods has its share.
 */
function offPerUnit({ discountEntry, unitOff }: EditorLine, line: InvoiceLine, inclusive: boolean) {
  const isForWholeLine = discountEntry === 'amount' && !unitOff && line.qty.gt(0);
  return isForWholeLine ? offEach(line.discount, line, inclusive) : unitOff;
}

/**
 * If goods of a bill line were returned, turns its discount in rupees into one per unit. Each piece then keeps its
 * price when the user corrects the quantity.
 */
export const withDiscountPerUnit = (
  bill: EditorState,
  lines: readonly InvoiceLine[],
  left: ReadonlyMap<string, GoodsLeft>,
): EditorState => ({
  ...bill,
  lines: bill.lines.map((line, at) => {
    const stored = lines[at];
    const wasReturned = stored && left.get(stored.id)?.qty.lt(stored.qty);
    return wasReturned ? { ...line, unitOff: offPerUnit(line, stored, bill.priceInclusive) } : line;
  }),
});

/** Collects what is left to return of a bill. `copy` is the form for a copy of the bill, with its serial numbers. */
export function returningBillOf(left: BillLeft, copy: EditorState, sold: boolean): ReturningBill {
  const lines = left.lines.flatMap((line, at): ReturnableLine[] => {
    const unreturned = left.goods.get(line.id);
    const copied = copy.lines[at];
    if (!unreturned || !copied || unreturned.qty.isZero()) return [];
    const returned = syncDiscount({
      ...copied,
      sourceLineId: line.id,
      qty: lineQtyText(unreturned.qty),
      freeQty: unreturned.freeQty.isZero() ? '' : lineQtyText(unreturned.freeQty),
      freeAuto: true,
      serialNos: left.serialNos.get(line.id) ?? [],
      priceList: billPrices(line),
      priceAuto: true,
      unitOff: offPerUnit(copied, line, line.inclusive),
    });
    const worth = line.qty.isZero() ? zero : worthOf(line).times(unreturned.qty).div(line.qty);
    return [{ id: line.id, line: returned, worth: worth.toFixed() }];
  });
  const pointsC = sold ? left.points.pointsC : 0n;
  const { roundOffMinor } = left;
  return {
    placeOfSupply: left.bill.placeOfSupply,
    lines,
    docDiscount: left.docDiscount.toFixed(),
    points: String(pointsC),
    total: paiseAsRupees(left.totalMinor),
    roundOffMost: paiseAsRupees((roundOffMinor < 0n ? -roundOffMinor : roundOffMinor) + 100n),
    charges: copy.lines.filter((_, at) => left.charges.some(({ id }) => id === left.lines[at]?.id)),
    billedCharges: copy.lines.filter(({ kind }) => kind === 'charge'),
    leftOut: false,
    chargesTyped: false,
    filled: {
      docDiscount: twoPlacesOrBlank(left.docDiscount),
      loyaltyPoints: pointsOf({ loyaltyPointsC: pointsC }).loyaltyPoints,
    },
    stored: null,
    known: left.returnsKnown,
  };
}
