import { Gst } from '../gst/gst';
import { type Decimal, sum } from '../money/decimal';
import { paiseToRupees, rupeesToPaise } from '../money/paise';

/** The taxes of a GST return. */
export const gstHeads = ['igst', 'cgst', 'sgst', 'cess'] as const;
type GstHead = (typeof gstHeads)[number];
export type GstPaise = Readonly<Record<GstHead, bigint>>;

/** "other" is for taxes that are not GST. */
type Amounts<Amount> = Readonly<Record<GstHead | 'taxable' | 'other', Amount>>;

export const gstOf = ({ igst, cgst, sgst, cess }: GstPaise): bigint => igst + cgst + sgst + cess;

/** A line as it is stored, with four decimals. */
interface ExactLine extends Amounts<Decimal> {
  readonly isCharge: boolean;
  /** Whether the line's tax can be claimed as input tax credit. */
  readonly claimable: boolean;
}

interface DocumentPaise extends Amounts<bigint> {
  /** Discount on the whole bill, subtracted after tax. */
  readonly discount: bigint;
  /** The input tax credit that the document posted. */
  readonly credit: GstPaise;
}

export interface PaiseLine extends Amounts<bigint> {
  /** The line's share of the bill's discount. */
  readonly share: bigint;
  /** `taxable` less `share`. */
  readonly net: bigint;
  readonly credit: GstPaise;
}

/**
 * Rounds values to paise so that they add up to `total`. The largest value takes the rounding difference. Values that
 * are not `picked` become 0.
 */
function spread(values: readonly Decimal[], total: bigint, picked: (index: number) => boolean = () => true): bigint[] {
  let largest = -1;
  let difference = total;
  const paise = values.map((value, index) => {
    if (!picked(index)) return 0n;
    if (largest < 0 || (!value.isZero() && value.abs().gt(values[largest]?.abs() ?? 0))) largest = index;
    const rounded = value.isZero() ? 0n : rupeesToPaise(value);
    difference -= rounded;
    return rounded;
  });
  return paise.map((rounded, index) => (index === largest ? rounded + difference : rounded));
}

function discountShares(lines: readonly ExactLine[], discount: bigint): bigint[] {
  if (discount === 0n) return [];
  const values = lines.map((line) =>
    sum(line.isCharge ? [] : [line.taxable, line.other, ...gstHeads.map((head) => line[head])]),
  );
  // The discount can be half a paisa more than the lines, since it was only checked against their rounded sum.
  const [discountRupees, limit] = [paiseToRupees(discount), sum(values)];
  const shares = Gst.allocateDiscount(values, discountRupees.gt(limit) ? limit : discountRupees);
  return spread(shares, discount, (index) => !lines[index]?.isCharge);
}

/** Splits one tax of a document over its lines, together with the part that was claimed as input tax credit. */
function taxShares(lines: readonly ExactLine[], head: GstHead, document: DocumentPaise) {
  const values = lines.map((line) => line[head]);
  const [charged, claimed] = [document[head], document.credit[head]];
  if (claimed === 0n) return { tax: spread(values, charged), credit: [] };
  if (claimed === charged) {
    const tax = spread(values, charged);
    return { tax, credit: tax };
  }
  // Claimed and blocked lines are rounded separately. Otherwise a paisa of a claimed line could show as tax that was
  // not claimed.
  const credit = spread(values, claimed, (index) => lines[index]?.claimable === true);
  const blocked = spread(values, charged - claimed, (index) => lines[index]?.claimable === false);
  return { tax: credit.map((amount, index) => amount + (blocked[index] ?? 0n)), credit };
}

/**
 * Converts a document's lines to whole paise that add up to the document's totals. So a report agrees with the books,
 * whichever way it groups and adds up the lines.
 */
export function paiseLines(document: DocumentPaise, lines: readonly ExactLine[]): PaiseLine[] {
  const inPaise = (part: 'taxable' | 'other') =>
    spread(
      lines.map((line) => line[part]),
      document[part],
    );
  const [taxable, other] = [inPaise('taxable'), inPaise('other')];
  const shares = discountShares(lines, document.discount);
  const taxes = gstHeads.map((head) => taxShares(lines, head, document));
  return lines.map((_, index) => {
    const taxesOf = (side: 'tax' | 'credit'): GstPaise => {
      const [igst = 0n, cgst = 0n, sgst = 0n, cess = 0n] = taxes.map((each) => each[side][index]);
      return { igst, cgst, sgst, cess };
    };
    const [value, share] = [taxable[index] ?? 0n, shares[index] ?? 0n];
    const { igst, cgst, sgst, cess } = taxesOf('tax');
    const levies = other[index] ?? 0n;
    return {
      taxable: value,
      igst,
      cgst,
      sgst,
      cess,
      other: levies,
      share,
      net: value - share,
      credit: taxesOf('credit'),
    };
  });
}
