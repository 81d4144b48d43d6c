import { documentFields } from '@/data/documents/documentFields';
import type { Invoice } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { lineFields } from '@/data/documents/lineFields';
import { lineItcChoices } from '@/data/finalizer/documents/documentInput';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { CustomValues } from '@/data/items/masterRepository';
import type { Party } from '@/data/parties/partyList';
import { parseDocType } from '@/domain/documents/documentTypes';
import { parseLineKind, parseSupplyType, parseTaxCode, type TaxCode } from '@/domain/gst/gstTerms';
import type { Decimal } from '@/domain/money/decimal';
import { pointsText } from '@/domain/parties/loyalty';
import { modeOfWhole } from '@/domain/payments/receiptModes';
import { nonZero } from '../../../shared/values/parseAmount';
import { syncDiscount } from '../reducer/linePrices';
import { blankLine, type EditorLine } from '../state/editorLine';
import { addressText } from '../state/editorRules';
import {
  type BilledPoints,
  type BillLinkEntry,
  blankEditor,
  type EditorState,
  type EditorTerms,
} from '../state/editorState';
import { filledFields, type NumberTexts } from '../state/formFields';
import {
  discountText,
  gstRateText,
  lineQtyText,
  paiseAsRupees,
  twoPlacesOrBlank,
  unitPriceText,
} from '../state/numberTexts';
import { blankPaidRow, type PaidRow } from '../state/paidRow';

export interface FromInvoiceOptions {
  readonly copy?: boolean;
  /** The date of a copy. */
  readonly today?: string;
  /**
   * Whether a copy keeps the serial numbers, e.g. for a return. Other copies have none, since they are for other
   * pieces.
   */
  readonly keepSerials?: boolean;
  /** Number of the document that a line was made from, by the line's id. */
  readonly sourceNos?: ReadonlyMap<string, string>;
  readonly custom?: CustomValues;
  readonly billLinks?: readonly BillLinkEntry[];
  /**
   * If absent, the firm's state and GST registration of today apply, with the rounding rule that is stored with the
   * document.
   */
  readonly terms?: EditorTerms;
  /** Points that the document earned or, on a return, took back. In hundredths. */
  readonly earnedC?: bigint;
}

const positive = (textOf: (value: Decimal) => string) => (value: Decimal) => (value.isZero() ? '' : textOf(value));

// Prices and discounts keep all their decimals, since the totals are computed from these texts. If a discount of a
// third were rounded to 33.33%, opening a bill would change it.
const lineNumberTexts: NumberTexts<typeof lineFields> = {
  qty: lineQtyText,
  freeQty: positive(lineQtyText),
  unitPrice: unitPriceText,
  discountPct: positive(unitPriceText),
  gstRate: gstRateText,
  cessRate: twoPlacesOrBlank,
  mrp: positive(unitPriceText),
};

/**
 * Returns the tax code of a stored line. A line that was stored without a code gets the code of the tax that it was
 * billed with.
 */
function taxCodeOf({ taxCode, gstRate, cessRate, igst }: InvoiceLine): TaxCode {
  const billed = igst.isZero() ? 'gst' : 'igst';
  return parseTaxCode(taxCode) ?? (gstRate.isZero() && cessRate.isZero() ? 'none' : billed);
}

function editorLineOf(
  line: InvoiceLine,
  inv: Invoice,
  { copy, keepSerials, sourceNos }: FromInvoiceOptions,
): EditorLine {
  const sourceNo = (!copy && sourceNos?.get(line.id)) || '';
  const { description: name, ...fields } = filledFields(lineFields, line, lineNumberTexts, copy);
  const { agreed } = line;
  const filled = blankLine({
    ...fields,
    name,
    kind: parseLineKind(line.kind),
    unitFactor: line.unitFactor.toFixed(),
    discount: discountText(line.discount),
    discountEntry: fields.discountPct ? 'pct' : nonZero(line.discount) ? 'amount' : null,
    unitOff: agreed?.unitOff ?? null,
    itc: lineItcChoices.find((itc) => itc === line.itc) ?? 'input',
    taxCode: taxCodeOf(line),
    components: line.components,
    sourceNo: sourceNo === inv.poNumber ? '' : sourceNo,
    tracking: agreed?.tracking ?? (line.batch ? 'batch' : line.serialNos.length > 0 ? 'serial' : null),
    batch: line.batch,
    serialNos: !copy || keepSerials ? line.serialNos : [],
    unitChoices: agreed?.units ?? null,
    serialFactor: agreed?.serialFactor ?? null,
    itemTax: agreed?.itemTax ?? null,
    asAgreed: agreed !== null,
    ...(copy && { boreTax: !line.cgst.plus(line.igst).isZero() }),
  });
  // A line has its discount both in percent and in rupees. Computes the one that the user did not enter. If the first
  // edit of the line did this instead, the form would still count as changed after the user undoes that edit.
  return syncDiscount(filled);
}

/**
 * Whether the document was paid in full when it was saved, in cash or through a bank. The form has the payment mode
 * "cash" for both, and its payment row tells the difference.
 */
const paidAtOnce = ({ paymentMode }: Invoice) => paymentMode === 'cash' || paymentMode === 'bank';

export function paidRowsOf(inv: Invoice): PaidRow[] {
  if (inv.receivedRows.length > 0) {
    return inv.receivedRows.map(({ amountMinor, ...row }) =>
      blankPaidRow({ ...row, amount: paiseAsRupees(amountMinor) }),
    );
  }
  const { paymentMode, receivedMode, receivedBankAccountId } = inv;
  if (paymentMode === 'bank') {
    return [blankPaidRow({ mode: modeOfWhole(paymentMode, receivedMode), bankAccountId: receivedBankAccountId })];
  }
  if (inv.receivedOnBillMinor <= 0n) return [blankPaidRow()];
  const bankAccountId = modeTakesBank(receivedMode) ? receivedBankAccountId : null;
  return [blankPaidRow({ mode: receivedMode, amount: paiseAsRupees(inv.receivedOnBillMinor), bankAccountId })];
}

export const pointsOf = ({ loyaltyPointsC }: Pick<Invoice, 'loyaltyPointsC'>) => ({
  loyaltyUse: loyaltyPointsC > 0n,
  loyaltyPoints: loyaltyPointsC > 0n ? pointsText(loyaltyPointsC) : '',
});

export const billedPointsOf = (inv: Invoice, earnedC = 0n): BilledPoints => ({
  used: String(inv.loyaltyPointsC),
  worthMinor: String(inv.loyaltyValueMinor),
  paidMinor: String(inv.grandTotalMinor - inv.loyaltyValueMinor),
  earned: String(earnedC),
});

/** The stored round-off, and the total before round-off that it was made for. */
const roundOffOf = ({ roundOffEnabled, roundOffMinor, grandTotalMinor }: Invoice) =>
  roundOffEnabled
    ? { amount: paiseAsRupees(roundOffMinor), sum: paiseAsRupees(grandTotalMinor - roundOffMinor) }
    : null;

/** A discount that was typed in percent stays a percentage, so that it follows changes of the lines. */
function docDiscountOf({ docDiscount, agreed }: Invoice) {
  if (agreed?.discountPct) return { docDiscountPct: agreed.discountPct, docDiscountEntry: 'pct' } as const;
  return { docDiscount: twoPlacesOrBlank(docDiscount) };
}

/** The number, the date, the payments and other fields that a copy does not take over. */
function ownFields(inv: Invoice, { billLinks = [], earnedC }: FromInvoiceOptions): Partial<EditorState> {
  const rows = paidRowsOf(inv);
  const followsTotal = inv.docType === 'expense' && paidAtOnce(inv) && rows.length === 1;
  return {
    invoiceId: inv.id,
    revision: inv.revision,
    number: inv.number,
    docDate: inv.docDate,
    receivedRows: followsTotal ? rows.map((row) => ({ ...row, amount: '' })) : rows,
    ...pointsOf(inv),
    billedPoints: billedPointsOf(inv, earnedC),
    // The document keeps the GST type that its supplier had when it was saved, even if the supplier's type has changed
    // since.
    ...(inv.supplierGstType && { supplierGstType: inv.supplierGstType }),
    billLinks,
    source: inv.source,
  };
}

/** Fills the form from a stored document, e.g. to edit it or to start a copy. */
export function editorFromInvoice(
  inv: Invoice,
  lines: readonly InvoiceLine[],
  party: Party | null,
  options: FromInvoiceOptions = {},
): EditorState {
  const docType = parseDocType(inv.docType);
  const { branchId, firmId, partyId } = inv;
  const priceInclusive = lines[0]?.inclusive ?? false;
  return {
    ...blankEditor({ docType, branchId, firmId, today: options.today ?? inv.docDate, stateCode: '' }),
    ...filledFields(documentFields, inv, {}, options.copy),
    paymentMode: paidAtOnce(inv) ? 'cash' : 'credit',
    partyId,
    partyName: party?.name ?? '',
    phone: party?.phone ?? '',
    billingAddress: addressText(party?.billingAddress),
    supplyType: parseSupplyType(inv.supplyType),
    ...docDiscountOf(inv),
    roundOff: inv.roundOffEnabled,
    roundOffKept: roundOffOf(inv),
    terms: options.terms ?? { firm: null, rounding: inv.agreed?.rounding ?? null },
    supplierGstType: party?.gstType ?? inv.supplierGstType,
    partyState: party?.stateCode ?? '',
    creditDays: party?.creditDays ?? 0,
    expenseGst: docType === 'expense' && partyId !== null,
    priceInclusive,
    lines: lines.map((line) => editorLineOf(line, inv, options)),
    quick: blankLine({ inclusive: priceInclusive }),
    custom: options.custom ?? {},
    ...(!options.copy && ownFields(inv, options)),
  };
}
