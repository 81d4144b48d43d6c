import { DocTypeSets } from '../../documents/docTypeSets';
import type { SupplyType } from '../../gst/gstTerms';
import { Uqc } from '../../gst/uqc';
import { type Decimal, zero } from '../../money/decimal';
import type { GstPaise } from '../paiseLines';

/** A sale, a purchase, an expense or a note, as it was saved. */
export interface ReturnBill {
  readonly id: string;
  readonly type: string;
  readonly number: string;
  readonly date: string;
  readonly partyId: string;
  readonly partyName: string;
  /** The buyer's as the bill keeps it, or the supplier's. Empty for the unregistered. */
  readonly gstin: string;
  readonly gstType: string;
  /** What its customer has now. Empty for none, and on what was bought. */
  readonly gstinNow: string;
  readonly supplyType: SupplyType;
  /** On what was bought, the supplier's state. May be empty, like the firm's. */
  readonly place: string;
  readonly firmState: string;
  readonly reverseCharge: boolean;
  readonly totalMinor: bigint;
  /** The bill that a note names. When it is not on file its total is 0, and its buyer's GSTIN null. */
  readonly named: {
    readonly number: string;
    readonly date: string;
    readonly totalMinor: bigint;
    readonly gstin: string | null;
  };
}

/** In paise. */
export interface TaxedPaise extends GstPaise {
  readonly taxable: bigint;
}

/** A line as its bill charged it. */
export interface ChargedLine extends TaxedPaise {
  readonly credit: GstPaise;
  readonly other: bigint;
  readonly isCharge: boolean;
  /** It charged some GST or cess, be it less than a paisa. */
  readonly taxed: boolean;
  readonly taxCode: string;
  /** It has levies, and none of them is GST. */
  readonly leviesOnly: boolean;
  /** In percent, without cess and other levies. */
  readonly rate: number;
  readonly cessRate: number;
  /** Its tax group or single rate. */
  readonly taxId: string;
  readonly itc: string;
  readonly itemId: string;
  readonly name: string;
  /** The item's of today, else the line's own. */
  readonly code: string;
  readonly isService: boolean;
  readonly unit: string;
  readonly uqc: string;
  /** In base units, free goods included. */
  readonly qty: Decimal;
}

export type SupplyKind = 'taxable' | 'zero_rated' | 'exempt' | 'nil_rated' | 'non_gst';

/** What every return is added up from. The amounts and the quantity of a note are below 0. */
export interface ReturnLine extends ChargedLine {
  readonly bill: ReturnBill;
  readonly kind: SupplyKind;
}

export const isOutward = ({ type }: ReturnBill): boolean => DocTypeSets.sold.has(type);
export const isReturnNote = ({ type }: ReturnBill): boolean => DocTypeSets.returns.has(type);
export const isExportBill = (bill: ReturnBill): boolean => isOutward(bill) && bill.supplyType.startsWith('export');
const isSezBill = (bill: ReturnBill): boolean => isOutward(bill) && bill.supplyType.startsWith('sez');
export const isToRegistered = (bill: ReturnBill): boolean => bill.gstin !== '' && !isExportBill(bill);

/** An empty place counts as the firm's own state. An export has none. */
export const supplyPlaceOf = (bill: ReturnBill): string => (isExportBill(bill) ? '' : bill.place || bill.firmState);

export const isInterState = (bill: ReturnBill): boolean =>
  isExportBill(bill) || isSezBill(bill) || (bill.firmState !== '' && supplyPlaceOf(bill) !== bill.firmState);

export const hasGstRate = ({ rate, taxCode, taxed }: ChargedLine): boolean =>
  rate > 0 && (taxed || (taxCode !== 'none' && taxCode !== 'exempt'));

function kindOf(bill: ReturnBill, line: ChargedLine, chargesNoTax: boolean, noneIsExempt: boolean): SupplyKind {
  if (isExportBill(bill) || isSezBill(bill)) return 'zero_rated';
  // Whatever its code says: tax that was charged, as cess on a rate of 0, must not vanish among the untaxed lines.
  if (line.taxed) return 'taxable';
  if (line.taxCode === 'none') return noneIsExempt ? 'exempt' : 'non_gst';
  if (line.taxCode === 'exempt') return 'exempt';
  if (line.leviesOnly) return 'non_gst';
  if (line.rate === 0) return 'nil_rated';
  return chargesNoTax ? 'exempt' : 'taxable';
}

const negated = ({ igst, cgst, sgst, cess }: GstPaise) => ({ igst: -igst, cgst: -cgst, sgst: -sgst, cess: -cess });

/** A charge without a code belongs to the main supply of its bill. */
function coded(line: ChargedLine, main: ChargedLine | undefined) {
  const source = line.isCharge && !line.code && main ? main : line;
  const isService = source.isService || source.code.startsWith('99');
  return {
    code: source.code,
    isService,
    uqc: Uqc.forLine(isService, source.uqc),
    qty: line.isCharge ? zero : line.qty,
  };
}

/** A bill's lines as the returns take them. `noneIsExempt` counts lines without any tax as exempt, not as outside GST. */
export function returnLinesOf(bill: ReturnBill, lines: readonly ChargedLine[], noneIsExempt: boolean): ReturnLine[] {
  const main = lines.reduce<ChargedLine | undefined>(
    (largest, line) => (!line.isCharge && (!largest || line.taxable > largest.taxable) ? line : largest),
    undefined,
  );
  // A rate and no tax: one side is under composition or unregistered. A line that was given away shows neither.
  const chargesNoTax = !lines.some(({ taxed }) => taxed) && lines.some((line) => hasGstRate(line) && line.taxable > 0n);
  return lines.map((line) => {
    const kind = kindOf(bill, line, chargesNoTax, noneIsExempt);
    const rate = (kind === 'taxable' || kind === 'zero_rated') && hasGstRate(line) ? line.rate : 0;
    const taken = { ...line, ...coded(line, main), bill, kind, rate };
    if (!isReturnNote(bill)) return taken;
    const { taxable, other, credit, qty } = taken;
    return {
      ...taken,
      ...negated(taken),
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
