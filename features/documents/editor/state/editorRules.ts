import type { MessageId } from '@/core/messages/useT';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { AddressInput } from '@/data/parties/partyAddress';
import { takesMoney, takesPoints as typeTakesPoints } from '@/domain/documents/docTypeSets';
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

/** Whether payment rows are shown, checked and saved. A cash bill has none: it is paid as a whole. */
export const takesReceived = ({ docType, paymentMode }: EditorState): boolean => takesMoney(docType, paymentMode);

/** It is paid at once, and of its only payment row no more counts than the way. */
export const paidAsWhole = (state: EditorState): boolean => state.paymentMode === 'cash' && !takesReceived(state);

/** A cheque is no money yet: whoever takes one writes the bill on credit. */
export const paysWhole = (mode: string): boolean => mode === 'cash' || modeTakesBank(mode);

/**
 * A bill that is paid at once has no payments of its own and no set-offs, which the books would refuse: what was typed of them
 * waits for it to be on credit again.
 */
export function withoutUnusedMoney(state: EditorState): EditorState {
  if (state.paymentMode !== 'cash') return state;
  if (!paidAsWhole(state)) return { ...state, billLinks: [] };
  const [row = blankPaidRow()] = state.receivedRows;
  const { key, mode, bankAccountId, remembered } = row;
  // Whoever taps "Cash" means the drawer, whatever the last bill was paid by. Money that is stored went in its own way.
  const isChosen = !remembered || (state.invoiceId !== null && countedPaise(row.amount) > 0n);
  const way = paysWhole(mode) && isChosen ? { key, mode, bankAccountId } : { key };
  return { ...state, billLinks: [], receivedRows: [blankPaidRow(way)] };
}

export const paidInFull = ({ docType, paymentMode }: EditorState): boolean =>
  docType === 'expense' && paymentMode === 'cash';

/** The only payment row has no amount of its own and follows the total. */
export const takesWholeTotal = (state: EditorState): boolean =>
  paidInFull(state) && state.receivedRows.length === 1 && state.receivedRows[0]?.amount.trim() === '';

export const takesPoints = ({ docType, refInvoiceId }: EditorState): boolean => typeTakesPoints(docType, refInvoiceId);

export const takesShipping = (docType: string): boolean => docFamilyOf(docType) === 'sales';

/** Goods leave for a buyer, or shall. */
export const sells = (docType: string): boolean => docFamilyOf(docType) === 'sales' && !isReturn(docType);

/** The documents whose payment rows and refusals speak of money that is paid, not received. */
export const paysOut = (docType: string): boolean => DocTypeSpecs.find(docType)?.billSide === 'payable';

export const isAdvanceRow = (row: PaidRow): boolean => row.mode === ADVANCE_MODE;

export function needsParty(state: EditorState, { partyRequired }: DocTypeSpec): boolean {
  if (state.docType === 'expense') return state.expenseGst;
  // The return of a sale to a passer-by is paid back in cash, and has no party, like its bill.
  const mayBeCash = partyRequired === 'credit_only' || state.docType === 'credit_note';
  return partyRequired !== 'never' && !(mayBeCash && state.paymentMode === 'cash');
}

export const purchaseTaxFree = (state: EditorState, firmRegistration: string): boolean =>
  Gst.supplierIssued(state.docType) &&
  Gst.purchaseRegistration(state.supplierGstType || 'unregistered', firmRegistration) !== 'regular';

export const firmPickerShown = ({ multiFirm, firms }: { multiFirm: boolean; firms: number }): boolean =>
  multiFirm && firms > 1;

/** What is tied to other records stays with their firm. */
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

/** In hundredths of a point. */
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

/** What the order had received that the bill is made from. */
export const advanceOnBill = ({ receivedRows }: EditorState): Decimal => paidIn(receivedRows.filter(isAdvanceRow));

/** Older drafts held one payment, in fields of their own. */
export function legacyPaidRows(draft: Readonly<Record<string, unknown>>): PaidRow[] {
  const text = (value: unknown) => (typeof value === 'string' ? value : null);
  const mode = text(draft.receivedMode) ?? 'cash';
  const bankAccountId = modeTakesBank(mode) ? text(draft.receivedBankAccountId) : null;
  return [blankPaidRow({ amount: text(draft.received) ?? '', mode, bankAccountId })];
}

/** The firm that issues a document, as far as its tax depends on it. */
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

/** More than one where two phones gave a code to two products. */
export function findByScannedCode<Coded extends { readonly sku: string | null }>(
  items: readonly Coded[],
  code: string,
): Coded[] {
  const wanted = code.trim();
  return wanted ? items.filter(({ sku }) => sku?.trim() === wanted) : [];
}
