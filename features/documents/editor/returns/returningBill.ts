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

/** A line of the bill with what is left of it. */
export interface ReturnableLine {
  readonly id: string;
  /** As all that is left comes back: at the price, discount, tax, credit and unit of the bill. */
  readonly line: EditorLine;
  /** With its tax. */
  readonly worth: string;
}

/** What of a bill has not come back, without the return that is being written. */
export interface ReturningBill {
  readonly placeOfSupply: string;
  readonly lines: readonly ReturnableLine[];
  readonly docDiscount: string;
  /** In hundredths. */
  readonly points: string;
  readonly total: string;
  /** The most by which the last return may differ from its own sum, to leave the party where it stood before the bill. */
  readonly roundOffMost: string;
  readonly charges: readonly EditorLine[];
  /** Of the bill, whether some of them came back or not. */
  readonly billedCharges: readonly EditorLine[];
  /** Somebody has typed a charge: they are left alone. */
  readonly chargesTyped: boolean;
  /** What the editor filled in itself. Where the form says something else, somebody has typed. */
  readonly filled: Pick<Shares, 'docDiscount' | 'loyaltyPoints'>;
  /** What a stored return took, for as long as its goods are the same: a note on it must not round anything anew. */
  readonly stored: (Shares & { readonly goods: string }) | null;
  /** The other returns of the bill that this was worked out from; null where nobody knows. */
  readonly known: string | null;
}

const worthOf = (line: InvoiceLine) => sum([line.taxable, line.cgst, line.sgst, line.igst, line.cess, line.other]);

/** What the goods of a line were sold at: in the place of their item's own prices, so that they follow unit and quantity. */
const soldAt = ({ unitPrice, unitFactor, inclusive }: InvoiceLine): PriceList => ({
  retail: { price: unitPrice.times(unitFactor).toFixed(), inclusive },
  wholesale: null,
  party: null,
  mrpOff: null,
  batchMrp: null,
});

type Counted = Pick<InvoiceLine, 'qty' | 'unitFactor'>;

/** Rupees off a whole line, for each base unit of its goods. */
export const offEach = (discount: Decimal, { qty, unitFactor }: Counted, inclusive: boolean): MasterPrice => ({
  price: quotient(discount, qty).times(unitFactor).toFixed(),
  inclusive,
});

/** Of rupees off a whole line, a part of the goods takes its part. */
const sharedOff = ({ discountEntry, unitOff }: EditorLine, line: InvoiceLine, inclusive: boolean) =>
  discountEntry !== 'amount' || unitOff || !line.qty.gt(0) ? unitOff : offEach(line.discount, line, inclusive);

/**
 * A stored bill whose goods came back in part: each piece took its share of the rupees off its line along, so the others keep
 * theirs when the quantity is corrected. Otherwise more or less would come back in the end than was paid.
 */
export const withSharesBack = (
  bill: EditorState,
  lines: readonly InvoiceLine[],
  left: ReadonlyMap<string, GoodsLeft>,
): EditorState => ({
  ...bill,
  lines: bill.lines.map((line, at) => {
    const stored = lines[at];
    const cameBack = stored && left.get(stored.id)?.qty.lt(stored.qty);
    return cameBack ? { ...line, unitOff: sharedOff(line, stored, bill.priceInclusive) } : line;
  }),
});

/** `copy` is the bill as a copy of it starts, with its serial numbers. */
export function returningBillOf(left: BillLeft, copy: EditorState, sold: boolean): ReturningBill {
  const lines = left.lines.flatMap((line, at): ReturnableLine[] => {
    const open = left.goods.get(line.id);
    const copied = copy.lines[at];
    if (!open || !copied || open.qty.isZero()) return [];
    const returned = syncDiscount({
      ...copied,
      sourceLineId: line.id,
      qty: lineQtyText(open.qty),
      freeQty: open.freeQty.isZero() ? '' : lineQtyText(open.freeQty),
      freeAuto: true,
      serialNos: left.serialNos.get(line.id) ?? [],
      priceList: soldAt(line),
      priceAuto: true,
      unitOff: sharedOff(copied, line, line.inclusive),
    });
    const worth = line.qty.isZero() ? zero : worthOf(line).times(open.qty).div(line.qty);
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
    chargesTyped: false,
    filled: {
      docDiscount: twoPlacesOrBlank(left.docDiscount),
      loyaltyPoints: pointsOf({ loyaltyPointsC: pointsC }).loyaltyPoints,
    },
    stored: null,
    known: left.returnsKnown,
  };
}
