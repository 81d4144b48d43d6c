import { Gst } from '../gst/gst';
import { type Decimal, sum } from '../money/decimal';
import { paiseToRupees, rupeesToPaise } from '../money/paise';

/** The taxes that a GST return knows. */
export const gstHeads = ['igst', 'cgst', 'sgst', 'cess'] as const;
type GstHead = (typeof gstHeads)[number];
export type GstPaise = Readonly<Record<GstHead, bigint>>;

/** "other" holds the levies that are not GST. */
type Amounts<Amount> = Readonly<Record<GstHead | 'taxable' | 'other', Amount>>;

export const gstOf = ({ igst, cgst, sgst, cess }: GstPaise): bigint => igst + cgst + sgst + cess;

/** A line as it is stored, with four decimals. */
interface ExactLine extends Amounts<Decimal> {
  readonly isCharge: boolean;
  /** Its tax is marked as one that may be claimed. */
  readonly claimable: boolean;
}

interface DocumentPaise extends Amounts<bigint> {
  /** The bill's own discount, which came off after tax. */
  readonly discount: bigint;
  /** What it posted to the input tax accounts. */
  readonly credit: GstPaise;
}

export interface PaiseLine extends Amounts<bigint> {
  /** Its share of the bill's discount. */
  readonly share: bigint;
  /** The taxable value less that share. */
  readonly net: bigint;
  readonly credit: GstPaise;
}

/** Rounds the picked values, the largest taking what is left against the total. The others are 0. */
function spread(values: readonly Decimal[], total: bigint, picked: (index: number) => boolean = () => true): bigint[] {
  let largest = -1;
  let left = total;
  const paise = values.map((value, index) => {
    if (!picked(index)) return 0n;
    if (largest < 0 || (!value.isZero() && value.abs().gt(values[largest]?.abs() ?? 0))) largest = index;
    const rounded = value.isZero() ? 0n : rupeesToPaise(value);
    left -= rounded;
    return rounded;
  });
  return paise.map((rounded, index) => (index === largest ? rounded + left : rounded));
}

function discountShares(lines: readonly ExactLine[], discount: bigint): bigint[] {
  if (discount === 0n) return [];
  const values = lines.map((line) =>
    sum(line.isCharge ? [] : [line.taxable, line.other, ...gstHeads.map((head) => line[head])]),
  );
  // The items' value was rounded before the discount was held against it, so the discount may be half a paisa more.
  const [wanted, most] = [paiseToRupees(discount), sum(values)];
  const shares = Gst.allocateDiscount(values, wanted.gt(most) ? most : wanted);
  return spread(shares, discount, (index) => !lines[index]?.isCharge);
}

/** One tax of a document by line, and how much of it was claimed. */
function taxShares(lines: readonly ExactLine[], head: GstHead, document: DocumentPaise) {
  const values = lines.map((line) => line[head]);
  const [charged, claimed] = [document[head], document.credit[head]];
  if (claimed === 0n) return { tax: spread(values, charged), credit: [] };
  if (claimed === charged) {
    const tax = spread(values, charged);
    return { tax, credit: tax };
  }
  // Each side comes out by itself, or a paisa of a claimed line would show as credit that was not claimed.
  const credit = spread(values, claimed, (index) => lines[index]?.claimable === true);
  const blocked = spread(values, charged - claimed, (index) => lines[index]?.claimable === false);
  return { tax: credit.map((amount, index) => amount + (blocked[index] ?? 0n)), credit };
}

/** A document's lines in whole paise that add up to its header, so that every way of adding them up agrees with the books. */
export function paiseLines(document: DocumentPaise, lines: readonly ExactLine[]): PaiseLine[] {
  const whole = (part: 'taxable' | 'other') =>
    spread(
      lines.map((line) => line[part]),
      document[part],
    );
  const [taxable, other] = [whole('taxable'), whole('other')];
  const shares = discountShares(lines, document.discount);
  const taxes = gstHeads.map((head) => taxShares(lines, head, document));
  return lines.map((_, index) => {
    const of = (side: 'tax' | 'credit'): GstPaise => {
      const [igst = 0n, cgst = 0n, sgst = 0n, cess = 0n] = taxes.map((each) => each[side][index]);
      return { igst, cgst, sgst, cess };
    };
    const [value, share] = [taxable[index] ?? 0n, shares[index] ?? 0n];
    const { igst, cgst, sgst, cess } = of('tax');
    const levies = other[index] ?? 0n;
    return { taxable: value, igst, cgst, sgst, cess, other: levies, share, net: value - share, credit: of('credit') };
  });
}
