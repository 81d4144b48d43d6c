import { DocTypeSets } from '../../documents/docTypeSets';
import type { SupplyType } from '../../gst/gstTerms';
import { Uqc } from '../../gst/uqc';
import { type Decimal, zero } from '../../money/decimal';
import type { GstPaise } from '../paiseLines';

/** A sale, purchase, expense, credit note or debit note. */
export interface ReturnBill {
  readonly id: string;
  readonly type: string;
  readonly number: string;
  readonly date: string;
  readonly partyId: string;
  readonly partyName: string;
  /** GSTIN of the buyer, as stored with the bill, or of the supplier. Empty if unregistered. */
  readonly gstin: string;
  readonly gstType: string;
  /** The customer's current GSTIN. Empty if there is none, and on documents of the purchase side. */
  readonly gstinNow: string;
  readonly supplyType: SupplyType;
  /**
   * State code of the place of supply. On the purchase side, this is the supplier's state. Can be empty, like
   * `firmState`.
   */
  readonly place: string;
  readonly firmState: string;
  readonly reverseCharge: boolean;
  readonly totalMinor: bigint;
  /**
   * The bill that a credit or debit note refers to. For other documents, or if that bill is not in the books,
   * `totalMinor` is 0 and `gstin` is null.
   */
  readonly named: {
    readonly number: string;
    readonly date: string;
    readonly totalMinor: bigint;
    readonly gstin: string | null;
  };
}

export interface TaxedPaise extends GstPaise {
  readonly taxable: bigint;
}

/** A bill line with the taxes that were charged. */
export interface ChargedLine extends TaxedPaise {
  readonly credit: GstPaise;
  readonly other: bigint;
  readonly isCharge: boolean;
  /** Whether GST or cess was charged, even if less than a paisa. */
  readonly taxed: boolean;
  readonly taxCode: string;
  /** Whether all taxes of the line are taxes other than GST. */
  readonly leviesOnly: boolean;
  /** GST rate in percent, without cess and other taxes. */
  readonly rate: number;
  readonly cessRate: number;
  /** Id of the line's tax group or tax rate. */
  readonly taxId: string;
  readonly itc: string;
  readonly itemId: string;
  readonly name: string;
  /** HSN code: the item's current one, else the one stored with the line. */
  readonly code: string;
  readonly isService: boolean;
  readonly unit: string;
  readonly uqc: string;
  /** In base units, including free goods. */
  readonly qty: Decimal;
}

export type SupplyKind = 'taxable' | 'zero_rated' | 'exempt' | 'nil_rated' | 'non_gst';

/** A line as all GST returns use it. The amounts and the quantity of a credit or debit note are negative. */
export interface ReturnLine extends ChargedLine {
  readonly bill: ReturnBill;
  readonly kind: SupplyKind;
}

export const isOutward = ({ type }: ReturnBill): boolean => DocTypeSets.sold.has(type);
export const isReturnNote = ({ type }: ReturnBill): boolean => DocTypeSets.returns.has(type);
export const isExportBill = (bill: ReturnBill): boolean => isOutward(bill) && bill.supplyType.startsWith('export');
const isSezBill = (bill: ReturnBill): boolean => isOutward(bill) && bill.supplyType.startsWith('sez');
export const isToRegistered = (bill: ReturnBill): boolean => bill.gstin !== '' && !isExportBill(bill);

/** State code of the place of supply. If the bill has none, it is the firm's own state. Empty for an export. */
export const supplyPlaceOf = (bill: ReturnBill): string => (isExportBill(bill) ? '' : bill.place || bill.firmState);

export const isInterState = (bill: ReturnBill): boolean =>
  isExportBill(bill) || isSezBill(bill) || (bill.firmState !== '' && supplyPlaceOf(bill) !== bill.firmState);

export const hasGstRate = ({ rate, taxCode, taxed }: ChargedLine): boolean =>
  rate > 0 && (taxed || (taxCode !== 'none' && taxCode !== 'exempt'));

function kindOf(bill: ReturnBill, line: ChargedLine, chargesNoTax: boolean, noneIsExempt: boolean): SupplyKind {
  if (isExportBill(bill) || isSezBill(bill)) return 'zero_rated';
  // Checked before the tax code: a line with tax, e.g. cess on a rate of 0, must not be reported as untaxed.
  if (line.taxed) return 'taxable';
  if (line.taxCode === 'none') return noneIsExempt ? 'exempt' : 'non_gst';
  if (line.taxCode === 'exempt') return 'exempt';
  if (line.leviesOnly) return 'non_gst';
  if (line.rate === 0) return 'nil_rated';
  return chargesNoTax ? 'exempt' : 'taxable';
}

const negated = ({ igst, cgst, sgst, cess }: GstPaise) => ({ igst: -igst, cgst: -cgst, sgst: -sgst, cess: -cess });

/** HSN code, unit and quantity of a line. A charge without an HSN code gets the code of the bill's largest item. */
function hsnDetails(line: ChargedLine, main: ChargedLine | undefined) {
  const source = line.isCharge && !line.code && main ? main : line;
  const isService = source.isService || source.code.startsWith('99');
  return {
    code: source.code,
    isService,
    uqc: Uqc.forLine(isService, source.uqc),
    qty: line.isCharge ? zero : line.qty,
  };
}

/**
 * Converts a bill's lines to lines of GST returns. `noneIsExempt` reports lines with the tax code "none" as exempt
 * instead of outside GST.
 */
export function returnLinesOf(bill: ReturnBill, lines: readonly ChargedLine[], noneIsExempt: boolean): ReturnLine[] {
  const main = lines.reduce<ChargedLine | undefined>(
    (largest, line) => (!line.isCharge && (!largest || line.taxable > largest.taxable) ? line : largest),
    undefined,
  );
  // A bill with GST rates but no tax comes from a seller who is unregistered or under the composition scheme, unless
  // the bill is zero-rated. Free lines do not count, since they never have tax.
  const chargesNoTax = !lines.some(({ taxed }) => taxed) && lines.some((line) => hasGstRate(line) && line.taxable > 0n);
  return lines.map((line) => {
    const kind = kindOf(bill, line, chargesNoTax, noneIsExempt);
    const rate = (kind === 'taxable' || kind === 'zero_rated') && hasGstRate(line) ? line.rate : 0;
    const returnLine = { ...line, ...hsnDetails(line, main), bill, kind, rate };
    if (!isReturnNote(bill)) return returnLine;
    const { taxable, other, credit, qty } = returnLine;
    return {
      ...returnLine,
      ...negated(returnLine),
      taxable: -taxable,
      other: -other,
      credit: negated(credit),
      qty: zero.minus(qty),
    };
  });
}

export function addTaxed(lines: readonly (GstPaise & Partial<TaxedPaise>)[], sign: 1n | -1n = 1n): TaxedPaise {
  let [taxable, igst, cgst, sgst, cess] = [0n, 0n, 0n, 0n, 0n];
  for (const line of lines) {
    taxable += line.taxable ?? 0n;
    igst += line.igst;
    cgst += line.cgst;
    sgst += line.sgst;
    cess += line.cess;
  }
  return { taxable: sign * taxable, igst: sign * igst, cgst: sign * cgst, sgst: sign * sgst, cess: sign * cess };
}
