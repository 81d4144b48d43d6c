import type { TaxChoice } from '@/data/company/taxChoices';
import type { AgreedLine, RoundingRule } from '@/data/documents/agreedTerms';
import { documentFields } from '@/data/documents/documentFields';
import { lineFields } from '@/data/documents/lineFields';
import type { BillLinkInput, DocumentInput, LineInput } from '@/data/finalizer/documents/documentInput';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { SplitRow } from '@/data/finalizer/records';
import { Gst } from '@/domain/gst/gst';
import { Decimal } from '@/domain/money/decimal';
import { rupeesToPaise } from '@/domain/money/paise';
import { taxRefOf } from '../../../shared/documents/lineTax';
import { countedPaise } from '../../../shared/values/paiseText';
import { amountOrZero, nonZero, readAmount } from '../../../shared/values/parseAmount';
import type { EditorLine } from '../state/editorLine';
import { loyaltyPointsOf, paidAsWhole, takesReceived, takesShipping, takesWholeTotal } from '../state/editorRules';
import { type EditorState, SHIPPING_ADDRESS_MAX } from '../state/editorState';
import { enteredFields } from '../state/formFields';
import { isLiveLine, lineNumbers } from '../state/lineNumbers';

const orNull = (text: string | null) => text?.trim() || null;

/**
 * Data of the item that is stored with the line, because the item may have changed when the document is opened again.
 */
const agreedOf = ({ unitOff, tracking, unitChoices, serialFactor, itemTax }: EditorLine): AgreedLine => ({
  unitOff,
  tracking,
  units: unitChoices,
  serialFactor,
  itemTax,
});

/**
 * Converts a line of the form for the `Finalizer`. The totals on screen are computed from this as well, so that they
 * match the saved ones.
 */
export function toLineInput(line: EditorLine, countsFree: boolean, takesItc: boolean) {
  const { qty, freeQty, unitPrice, unitFactor } = lineNumbers(line);
  const discountPct = line.discountEntry === 'pct' ? readAmount(line.discountPct) : null;
  const stocked = line.kind === 'item' && line.itemId !== null;
  return {
    ...enteredFields(lineFields, { ...line, description: line.name }),
    kind: line.kind,
    qty,
    freeQty: countsFree ? nonZero(freeQty) : null,
    unitFactor,
    unitPrice,
    discountPct,
    discount: discountPct ? Gst.discountFromPct(qty, unitPrice, discountPct) : amountOrZero(line.discount),
    taxCode: line.taxCode,
    ...(line.components?.length ? { components: line.components } : null),
    ...(takesItc && { itc: line.itc }),
    ...(stocked && line.batch && { batch: line.batch }),
    ...(stocked && line.serialNos.length > 0 && { serialNos: line.serialNos }),
    ...((stocked || line.itemTax !== null) && { agreed: agreedOf(line) }),
  } satisfies LineInput;
}

export function receivedRowsInput(state: EditorState, grandTotal: Decimal | null): SplitRow[] | null {
  if (!takesReceived(state)) return null;
  const whole = takesWholeTotal(state) ? grandTotal : null;
  const rows = state.receivedRows.map(({ id, mode, amount, bankAccountId, reference, chequeDate }) => ({
    ...(id ? { id } : null),
    mode,
    amountMinor: whole ? rupeesToPaise(whole) : countedPaise(amount),
    bankAccountId: modeTakesBank(mode) ? bankAccountId : null,
    reference: reference.trim(),
    ...(mode === 'cheque' && chequeDate.trim() !== '' && { chequeDate }),
  }));
  // Compares the amounts in paise: 0.004 rupees would be saved as a payment of 0, which the `Finalizer` refuses.
  const paid = rows.filter(({ amountMinor }) => amountMinor > 0n);
  return paid.length > 0 ? paid : null;
}

/**
 * A bill that is paid in full when it is saved has a payment mode, but no payment rows: the `Finalizer` would refuse
 * them.
 */
function settlementInput(state: EditorState): Pick<DocumentInput, 'paymentMode' | 'received'> {
  const { paymentMode, receivedRows } = state;
  const [row] = receivedRows;
  if (!paidAsWhole(state) || !row || row.mode === 'cash') return { paymentMode, received: null };
  return { paymentMode: 'bank', received: { mode: row.mode, bankAccountId: row.bankAccountId } };
}

export const billLinksInput = ({ billLinks }: Pick<EditorState, 'billLinks'>): BillLinkInput[] =>
  billLinks.map(({ invoiceId, amountMinor }) => ({ invoiceId, amountMinor: BigInt(amountMinor) }));

export interface DocumentInputOptions {
  readonly orgId: string;
  readonly companyId: string;
  readonly baseCurrency: string;
  readonly freeQty: boolean;
  readonly grandTotal?: Decimal | null;
  /** The discount in rupees, as computed with the totals, even if a percentage was typed. */
  readonly docDiscount?: Decimal;
  readonly rounding?: RoundingRule | null;
  /** False if the company uses no shipping addresses. */
  readonly shipping?: boolean;
  readonly taxChoices?: readonly TaxChoice[];
  readonly roundOffAmount?: Decimal | null;
  readonly keepOpen?: boolean;
}

function origin({ invoiceId, conversion, source }: EditorState, keepOpen?: boolean): Partial<DocumentInput> {
  if (invoiceId) return {};
  const answer = keepOpen !== undefined && { keepOpen };
  return {
    ...(conversion && {
      conversion: { sources: conversion.sources.map(({ id }) => id), bulk: conversion.bulk, ...answer },
    }),
    ...(source && { source }),
  };
}

/**
 * Converts the form for the `Finalizer`. The form must have passed its checks, and the line being entered must have
 * been added to `lines`.
 */
export function toDocumentInput(state: EditorState, options: DocumentInputOptions): DocumentInput {
  const { taxChoices } = options;
  const supplierSide = Gst.supplierIssued(state.docType);
  // Even if the company does not round totals, a return or bill may need a round-off to match its bill or order.
  const rounds = state.roundOff || options.roundOffAmount?.isZero() === false;
  const ships = options.shipping !== false && takesShipping(state.docType) && state.partyId !== null;
  return {
    ...enteredFields(documentFields, state),
    orgId: options.orgId,
    companyId: options.companyId,
    branchId: state.branchId,
    firmId: state.firmId,
    docType: state.docType,
    docDate: state.docDate,
    partyId: state.partyId,
    supplyType: state.supplyType,
    reverseCharge: supplierSide && state.reverseCharge,
    ...settlementInput(state),
    currency: options.baseCurrency,
    exchangeRate: new Decimal(1),
    shippingAddress: ships ? state.shippingAddress.trim().slice(0, SHIPPING_ADDRESS_MAX) : '',
    docDiscount: options.docDiscount ?? readAmount(state.docDiscount),
    docDiscountPct: state.docDiscountEntry === 'pct' ? nonZero(readAmount(state.docDiscountPct)) : null,
    loyaltyPointsC: loyaltyPointsOf(state),
    roundOff: rounds,
    roundOffAmount: rounds ? (options.roundOffAmount ?? null) : null,
    rounding: options.rounding,
    receivedRows: receivedRowsInput(state, options.grandTotal ?? null),
    ...(state.docType === 'expense' && { expenseNumber: orNull(state.number) }),
    billLinks: billLinksInput(state),
    returnsKnown: state.returning?.known,
    ...origin(state, options.keepOpen),
    lines: state.lines.filter(isLiveLine).map((line) => ({
      ...toLineInput({ ...line, inclusive: state.priceInclusive }, options.freeQty, supplierSide),
      // An expense with the GST switch off has no supplier. Its lines may still have tax, e.g. that of an expense item,
      // but without a supplier this tax cannot be claimed.
      ...(state.docType === 'expense' && { itc: state.expenseGst ? line.itc : 'ineligible_other' }),
      ...(taxChoices && taxRefOf(line, taxChoices)),
    })),
  };
}
