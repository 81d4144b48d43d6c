import type { Invoice } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { lineItcChoices } from '@/data/finalizer/documents/documentInput';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { CustomValues } from '@/data/items/masterRepository';
import type { Party } from '@/data/parties/partyList';
import { parseDocType } from '@/domain/documents/documentTypes';
import { parseLineKind, parseSupplyType, parseTaxCode } from '@/domain/gst/gstTerms';
import { pointsText } from '@/domain/parties/loyalty';
import { nonZero } from '../../../shared/values/parseAmount';
import { blankLine, type EditorLine } from '../state/editorLine';
import { addressText } from '../state/editorRules';
import { type BilledPoints, type BillLinkEntry, blankEditor, type EditorState } from '../state/editorState';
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
  /** A copy has none otherwise: a serial number is sold once. */
  readonly keepSerials?: boolean;
  /** By the line's id, the number of the document that it was made from. */
  readonly sourceNos?: ReadonlyMap<string, string>;
  readonly custom?: CustomValues;
  readonly billLinks?: readonly BillLinkEntry[];
  /** The points that the document earned, or those that a return took back. */
  readonly earnedC?: bigint;
}

function editorLineOf(
  line: InvoiceLine,
  inv: Invoice,
  { copy, keepSerials, sourceNos }: FromInvoiceOptions,
): EditorLine {
  const sourceNo = (!copy && sourceNos?.get(line.id)) || '';
  const discountPct = nonZero(line.discountPct);
  const mrp = nonZero(line.mrp);
  return blankLine({
    kind: parseLineKind(line.kind),
    itemId: line.itemId,
    name: line.description,
    hsnSac: line.hsnSac,
    qty: lineQtyText(line.qty),
    freeQty: line.freeQty && !line.freeQty.isZero() ? lineQtyText(line.freeQty) : '',
    unitCode: line.unitCode,
    unitFactor: line.unitFactor.toFixed(),
    unitPrice: unitPriceText(line.unitPrice),
    inclusive: line.inclusive,
    // The line is worked out from these again: rounded to 33.33, a third off would change the bill by opening it.
    discountPct: discountPct ? unitPriceText(discountPct) : '',
    discount: discountPct ? twoPlacesOrBlank(line.discount) : discountText(line.discount),
    discountEntry: discountPct ? 'pct' : nonZero(line.discount) ? 'amount' : null,
    gstRate: gstRateText(line.gstRate),
    cessRate: twoPlacesOrBlank(line.cessRate),
    mrp: mrp ? unitPriceText(mrp) : '',
    itc: lineItcChoices.find((itc) => itc === line.itc) ?? 'input',
    taxCode: parseTaxCode(line.taxCode) ?? (line.gstRate.isZero() ? 'none' : 'gst'),
    taxGroupId: line.taxGroupId,
    taxRateId: line.taxRateId,
    components: line.components,
    expenseItemId: line.expenseItemId,
    itemDescription: line.itemDescription,
    sourceLineId: copy ? null : line.sourceLineId,
    sourceNo: sourceNo === inv.poNumber ? '' : sourceNo,
    tracking: line.batch ? 'batch' : line.serialNos.length > 0 ? 'serial' : null,
    batch: line.batch,
    serialNos: !copy || keepSerials ? line.serialNos : [],
  });
}

export function paidRowsOf(inv: Invoice): PaidRow[] {
  if (inv.receivedRows.length > 0) {
    return inv.receivedRows.map(({ amountMinor, ...row }) =>
      blankPaidRow({ ...row, amount: paiseAsRupees(amountMinor) }),
    );
  }
  if (inv.receivedOnBillMinor <= 0n) return [blankPaidRow()];
  const mode = inv.receivedMode;
  const bankAccountId = modeTakesBank(mode) ? inv.receivedBankAccountId : null;
  return [blankPaidRow({ mode, amount: paiseAsRupees(inv.receivedOnBillMinor), bankAccountId })];
}

export const pointsOf = ({ loyaltyPointsC }: Invoice) => ({
  loyaltyUse: loyaltyPointsC > 0n,
  loyaltyPoints: loyaltyPointsC > 0n ? pointsText(loyaltyPointsC) : '',
});

export const billedPointsOf = (inv: Invoice, earnedC = 0n): BilledPoints => ({
  used: String(inv.loyaltyPointsC),
  worthMinor: String(inv.loyaltyValueMinor),
  paidMinor: String(inv.grandTotalMinor - inv.loyaltyValueMinor),
  earned: String(earnedC),
});

/** Of a copy and a return too: it holds for as long as the document comes to the same sum before it. */
const roundOffOf = ({ roundOffEnabled, roundOffMinor, grandTotalMinor }: Invoice) =>
  roundOffEnabled
    ? { amount: paiseAsRupees(roundOffMinor), sum: paiseAsRupees(grandTotalMinor - roundOffMinor) }
    : null;

/** What belongs to this one document, and to no copy of it. */
function ownFields(inv: Invoice, { billLinks = [], earnedC }: FromInvoiceOptions): Partial<EditorState> {
  const rows = paidRowsOf(inv);
  const followsTotal = inv.docType === 'expense' && inv.paymentMode === 'cash' && rows.length === 1;
  return {
    invoiceId: inv.id,
    revision: inv.revision,
    number: inv.number,
    docDate: inv.docDate,
    docTime: inv.docTime ?? '',
    dueDate: inv.dueDate ?? '',
    paymentTerm: inv.paymentTerm,
    poNumber: inv.poNumber,
    poDate: inv.poDate ?? '',
    ewayBillNo: inv.ewayBillNo,
    refInvoiceId: inv.refInvoiceId,
    refInvoiceNumber: inv.refInvoiceNumber,
    refInvoiceDate: inv.refInvoiceDate ?? '',
    receivedRows: followsTotal ? rows.map((row) => ({ ...row, amount: '' })) : rows,
    supplierBillNo: inv.supplierBillNo,
    supplierBillDate: inv.supplierBillDate ?? '',
    ...pointsOf(inv),
    billedPoints: billedPointsOf(inv, earnedC),
    // A supplier who has joined another scheme since does not change what was bought from him.
    ...(inv.supplierGstType && { supplierGstType: inv.supplierGstType }),
    billLinks,
    source: inv.source,
  };
}

/** A stored document to be changed, or a new one that starts as its copy. */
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
    ...blankEditor({ docType, branchId, firmId, today: options.today ?? inv.docDate, stateCode: inv.placeOfSupply }),
    paymentMode: inv.paymentMode === 'cash' ? 'cash' : 'credit',
    partyId,
    partyName: party?.name ?? '',
    phone: party?.phone ?? '',
    billingName: inv.billingName,
    billingAddress: addressText(party?.billingAddress),
    shippingAddress: inv.shippingAddress,
    supplyType: parseSupplyType(inv.supplyType),
    termsId: inv.termsId,
    termsText: inv.termsText,
    notes: inv.notes,
    docDiscount: twoPlacesOrBlank(inv.docDiscount),
    roundOff: inv.roundOffEnabled,
    roundOffKept: roundOffOf(inv),
    supplierGstType: party?.gstType ?? inv.supplierGstType,
    reverseCharge: inv.reverseCharge,
    expenseAccountCode: inv.expenseAccountCode,
    expenseGst: docType === 'expense' && partyId !== null,
    priceInclusive,
    lines: lines.map((line) => editorLineOf(line, inv, options)),
    quick: blankLine({ inclusive: priceInclusive }),
    custom: options.custom ?? {},
    ...(!options.copy && ownFields(inv, options)),
  };
}
