import type { MessageId, PlainMessageId } from '@/core/messages/useT';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { AddressInput } from '@/data/parties/partyAddress';
import { moneyWay, takesMoney, takesPoints as typeTakesPoints } from '@/domain/documents/docTypeSets';
import { type DocTypeSpec, DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Gst } from '@/domain/gst/gst';
import type { GstSides } from '@/domain/gst/gstSides';
import type { GstRegistration, TaxMode } from '@/domain/gst/gstTerms';
import { ADVANCE_MODE } from '@/domain/ledger/posting';
import type { Decimal } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { parsePoints } from '@/domain/parties/loyalty';
import { docFamilyOf, isReturn } from '../../../shared/documents/docFamily';
import { countedPaise } from '../../../shared/values/paiseText';
import type { EditorState } from './editorState';
import { blankPaidRow, type PaidRow } from './paidRow';

/**
 * Whether the document can have payment rows with amounts. A cash sale, for example, has none, since it is paid in
 * full.
 */
export const takesReceived = ({ docType, paymentMode }: EditorState): boolean => takesMoney(docType, paymentMode);

/**
 * Whether the bill is paid in full when it is saved. Its only payment row then tells the payment mode, and no amount.
 */
export const paidAsWhole = (state: EditorState): boolean => state.paymentMode === 'cash' && !takesReceived(state);

/**
 * Whether a bill can be paid in full by this mode when it is saved. A cheque is not money yet, so its bill is on
 * credit.
 */
export const paysWhole = (mode: string): boolean => mode === 'cash' || modeTakesBank(mode);

/**
 * Removes payments and set-offs that a document cannot have in its payment mode, since the `Finalizer` would refuse
 * them. The editor keeps them in its own state, in case the user switches back to credit.
 */
export function withoutUnusedMoney(state: EditorState): EditorState {
  if (state.paymentMode !== 'cash') return state;
  if (!paidAsWhole(state)) return { ...state, billLinks: [] };
  const [row = blankPaidRow()] = state.receivedRows;
  const { key, mode, bankAccountId, remembered } = row;
  // A mode that was only remembered from the last document is replaced by cash. A stored payment keeps its mode.
  const isChosen = !remembered || (state.invoiceId !== null && countedPaise(row.amount) > 0n);
  const paidBy = paysWhole(mode) && isChosen ? { key, mode, bankAccountId } : { key };
  return { ...state, billLinks: [], receivedRows: [blankPaidRow(paidBy)] };
}

export const paidInFull = ({ docType, paymentMode }: EditorState): boolean =>
  docType === 'expense' && paymentMode === 'cash';

/**
 * Whether an expense that is paid in full at once has a single payment row whose amount is blank. Such a payment always
 * equals the total.
 */
export const takesWholeTotal = (state: EditorState): boolean =>
  paidInFull(state) && state.receivedRows.length === 1 && state.receivedRows[0]?.amount.trim() === '';

export const takesPoints = ({ docType, refInvoiceId }: EditorState): boolean => typeTakesPoints(docType, refInvoiceId);

export const takesShipping = (docType: string): boolean => docFamilyOf(docType) === 'sales';

/**
 * Whether goods go to a customer with this document, or with a bill that is made from it later, as from an estimate.
 */
export const sells = (docType: string): boolean => docFamilyOf(docType) === 'sales' && !isReturn(docType);

/**
 * Whether money on a document of this type is paid, not received. The texts of its payment rows and errors depend on
 * it.
 */
export const paysOut = (docType: string): boolean => moneyWay(docType) === 'out';

/** The error of a payment on a document that is more than the amount due. */
export function paidAboveTotalText(docType: string): PlainMessageId {
  if (!paysOut(docType)) return 'sales_err_receivedAboveTotal';
  // What was paid above a purchase can be kept as a payment of its own. A refund or an expense has no such rest.
  const isPurchase = docType === 'purchase' || docType === 'purchase_order';
  return isPurchase ? 'purchase_err_paidAboveBill' : 'purchase_err_paidAboveTotal';
}

export const isAdvanceRow = (row: PaidRow): boolean => row.mode === ADVANCE_MODE;

export function needsParty(state: EditorState, { partyRequired }: DocTypeSpec): boolean {
  if (state.docType === 'expense') return state.expenseGst;
  // A cash sale needs no customer, and neither does a return that is paid back in cash.
  const mayBeCash = partyRequired === 'credit_only' || state.docType === 'credit_note';
  return partyRequired !== 'never' && !(mayBeCash && state.paymentMode === 'cash');
}

export const purchaseTaxFree = (state: EditorState, firmRegistration: string): boolean =>
  Gst.supplierIssued(state.docType) &&
  Gst.purchaseRegistration(state.supplierGstType || 'unregistered', firmRegistration) !== 'regular';

export const firmPickerShown = ({ multiFirm, firms }: { multiFirm: boolean; firms: number }): boolean =>
  multiFirm && firms > 1;

/** Whether a document has to stay with its firm, because another document or a payment of that firm is linked to it. */
export const docFirmLocked = (ties: {
  readonly refInvoiceId: string | null;
  readonly billLinks: number;
  readonly isNew: boolean;
  readonly paymentLinkedMinor: bigint;
}): boolean => Boolean(ties.refInvoiceId) || ties.billLinks > 0 || (!ties.isNew && ties.paymentLinkedMinor > 0n);

export function editorTitle(state: EditorState, textOf: (id: MessageId) => string): string {
  if (state.number) return state.number;
  const title = textOf(DocTypeSpecs.of(state.docType).titleId as MessageId);
  const name = state.partyName.trim() || state.billingName.trim();
  return name ? `${title} · ${name}` : title;
}

export function addressText(address: AddressInput | null | undefined): string {
  if (!address) return '';
  const filled = (parts: (string | undefined)[]) => parts.map((part) => part?.trim()).filter(Boolean);
  return filled([address.line1, address.line2, filled([address.city, address.pincode]).join(' ')]).join('\n');
}

/** The loyalty points on the document, in hundredths. 0 if it uses none. */
export const loyaltyPointsOf = (state: EditorState): bigint =>
  takesPoints(state) && state.loyaltyUse ? (parsePoints(state.loyaltyPoints) ?? 0n) : 0n;

const paidIn = (rows: readonly PaidRow[]): Decimal =>
  paiseToRupees(
    rows.reduce((all, { amount }) => {
      const paise = countedPaise(amount);
      return paise > 0n ? all + paise : all;
    }, 0n),
  );

export const paidOnBill = ({ receivedRows }: EditorState): Decimal => paidIn(receivedRows);

/** The part of the payments that is the advance of the order from which the bill is made. */
export const advanceOnBill = ({ receivedRows }: EditorState): Decimal => paidIn(receivedRows.filter(isAdvanceRow));

/** Reads the payment of a draft from an older version, which had one payment in fields of its own. */
export function legacyPaidRows(draft: Readonly<Record<string, unknown>>): PaidRow[] {
  const text = (value: unknown) => (typeof value === 'string' ? value : null);
  const mode = text(draft.receivedMode) ?? 'cash';
  const bankAccountId = modeTakesBank(mode) ? text(draft.receivedBankAccountId) : null;
  return [blankPaidRow({ amount: text(draft.received) ?? '', mode, bankAccountId })];
}

/** Data of the document's own firm that the tax depends on. */
export interface IssuingFirm {
  readonly supplierState: string;
  readonly registration: GstRegistration;
}

export function gstSides(state: EditorState, firm: IssuingFirm): GstSides & { readonly reverseCharge: boolean } {
  const { docType, placeOfSupply, supplierGstType } = state;
  return {
    ...Gst.sides({
      docType,
      firmState: firm.supplierState,
      firmRegistration: firm.registration,
      placeOfSupply,
      supplierGstType: supplierGstType || 'unregistered',
    }),
    reverseCharge: Gst.supplierIssued(docType) && state.reverseCharge,
  };
}

export function taxModeOf(state: EditorState, firm: IssuingFirm): TaxMode {
  const { registration, supplierState, placeOfSupply } = gstSides(state, firm);
  return Gst.mode(registration, state.supplyType, supplierState, placeOfSupply);
}

export const isIntraState = (firmState: string, placeOfSupply: string): boolean =>
  Gst.firmStateFor(firmState, placeOfSupply) === placeOfSupply;

/**
 * Items whose code is the scanned one. There may be several: two offline devices can give the same code to different
 * items.
 */
export function findByScannedCode<Coded extends { readonly sku: string | null }>(
  items: readonly Coded[],
  code: string,
): Coded[] {
  const wanted = code.trim();
  return wanted ? items.filter(({ sku }) => sku?.trim() === wanted) : [];
}
