import { sameChargeName } from '@/domain/documents/sameChargeName';
import { rupeesToPaise } from '@/domain/money/paise';
import { pointsText } from '@/domain/parties/loyalty';
import { isReturn, maySeePrices, supplierIssued } from '../../../shared/documents/docFamily';
import { taxChoiceIdOf } from '../../../shared/documents/lineTax';
import { addedLater, refundedLater } from '../../../shared/payments/addedLater';
import { receiptModeOptions } from '../../../shared/payments/paymentModes';
import { amountIfAny, amountView, decimalView } from '../../../shared/values/amounts';
import { countedPaise } from '../../../shared/values/paiseText';
import { amountFieldText } from '../../../shared/values/parseAmount';
import { unlinkedDiscounts } from '../model/unlinkedDiscounts';
import { commonReference } from '../reducer/paidRowCases';
import type { EditorLine } from '../state/editorLine';
import {
  advanceOnBill,
  isAdvanceRow,
  paidAsWhole,
  paidOnBill,
  paysOut,
  sells,
  takesReceived,
  takesWholeTotal,
} from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { isGstCode, lineNumbers, withQuickLine } from '../state/lineNumbers';
import { paiseAsRupees, twoPlaces } from '../state/numberTexts';
import type { PaidRow } from '../state/paidRow';
import { movedRoundOff } from '../totals/computeTotals';
import { type EditorCheck, totalReceived } from '../totals/validateEditor';
import type { EditorDrawing } from './editorDrawing';
import { lineIsTaxed } from './useLineViews';

/** Whether all numbers that the total depends on are valid. Wrong numbers in the payments don't change the total. */
const totalIsKnown = ({ errors }: EditorCheck): boolean =>
  !Object.entries(errors).some(([field, error]) => error === 'err_numberInvalid' && !field.startsWith('paid:'));

/** Returns the totals below the form, or null if they cannot be computed. */
export function summaryGroup({ figures: { totals, earnedC }, checks }: EditorDrawing) {
  if (!totals.ok) return null;
  const { calc } = totals;
  const part = (name: 'subTotal' | 'cgst' | 'sgst' | 'igst' | 'cess' | 'other') => calc && decimalView(calc[name]);
  const grandTotal = decimalView(totals.grandTotal);
  return {
    mode: totals.mode,
    subtotal: decimalView(totals.subtotal),
    discount: decimalView(totals.discount),
    grandTotal,
    /** Null while a number that the total depends on is invalid, e.g. a charge of 12,50. */
    knownTotal: totalIsKnown(checks) ? grandTotal.value : null,
    totalQty: totals.totalQty,
    items: totals.itemCount,
    subTotalWithTax: part('subTotal'),
    cgst: part('cgst'),
    sgst: part('sgst'),
    igst: part('igst'),
    cess: part('cess'),
    other: part('other'),
    roundOff: totals.empty ? null : decimalView(totals.calc.roundOff.plus(totals.linesRest)),
    docDiscount: totals.empty
      ? null
      : { amount: twoPlaces(totals.docDiscount), pct: amountFieldText(totals.docDiscountPct) },
    pointsEarned: pointsText(earnedC),
    reverseCharge:
      !totals.empty && totals.reverseCharge
        ? { total: decimalView(totals.billTotal), tax: decimalView(totals.tax), payable: grandTotal }
        : null,
  };
}

export function roundOffGroup({ figures: { state, totals }, actions }: EditorDrawing) {
  const set = actions.setRoundOffAmount;
  if (!totals.ok || totals.empty) return { value: '0.00', typed: false, set };
  const kept = state.roundOffKept?.sum === totals.paiseSum ? state.roundOffKept.amount : null;
  const value = movedRoundOff(kept ?? twoPlaces(totals.calc.roundOff), totals.linesRest);
  return { value, typed: totals.roundOffTyped, set };
}

export function loyaltyGroup({ figures, records, checks, actions }: EditorDrawing) {
  const { state, payable } = figures;
  const returned = state.docType === 'credit_note';
  return {
    ...actions.loyalty,
    show: figures.takesLoyalty && (returned || records.pointsBalance > 0n || state.loyaltyUse),
    returned,
    on: state.loyaltyUse,
    points: state.loyaltyPoints,
    value: figures.pointsC > 0n ? paiseAsRupees(figures.pointsMinor) : '',
    redeemable: pointsText(figures.redeemableC),
    error: checks.errors.loyalty ?? null,
    stays: records.rules.termsRefusal !== null,
    remaining: payable && decimalView(payable),
  };
}

export function creditWarningOf({ setup, figures, records, session: { stored, baseline } }: EditorDrawing) {
  const { state, payableMinor, onBillMinor } = figures;
  const limitMinor = (setup.creditLimit ? records.party?.creditLimitMinor : null) ?? null;
  // A purchase gives the party no credit.
  const warns = sells(state.docType) && state.paymentMode === 'credit';
  if (!warns || limitMinor === null) return null;
  // The balance already includes a stored sale. What is paid on the bill itself is never owed.
  const isCounted = stored && baseline && stored.debtorId === state.partyId;
  const countedMinor = isCounted ? stored.payableMinor - rupeesToPaise(paidOnBill(baseline)) : 0n;
  const afterMinor = records.balanceMinor - countedMinor + payableMinor - onBillMinor;
  return afterMinor > limitMinor ? { limit: amountView(limitMinor), after: amountView(afterMinor) } : null;
}

/**
 * Whether the firm claims GST on a purchase or expense from a supplier without a GSTIN. Either the GSTIN was not
 * entered, or the supplier's bill has no GST.
 */
export const lacksGstin = ({ show, figures: { state, totals } }: EditorDrawing): boolean =>
  show.itc &&
  state.docType !== 'debit_note' &&
  state.supplierGstType === 'unregistered' &&
  totals.ok &&
  !totals.empty &&
  !totals.reverseCharge &&
  totals.tax.gt(0) &&
  withQuickLine(state).lines.some((line) => lineIsTaxed(line) && !line.itc.startsWith('ineligible'));

/**
 * Returns the payment whose mode is shown beside "Save", so that the user does not overlook a mode that was filled in.
 */
function wayOf(state: EditorState): PaidRow | null {
  const [row, second] = state.receivedRows;
  if (!row || second || isAdvanceRow(row)) return null;
  const isTyped = takesReceived(state) && row.mode !== 'cash' && countedPaise(row.amount) > 0n;
  return paidAsWhole(state) || takesWholeTotal(state) || isTyped ? row : null;
}

/** What the form says about paying a new bill from the party's advance. */
function advanceGroup({ session, figures, records, setup }: EditorDrawing) {
  const { state, leftMinor, fromAdvanceMinor, onBillMinor } = figures;
  const typedMinor = onBillMinor - rupeesToPaise(advanceOnBill(state));
  // If the typed money pays the whole bill, it must be removed before the advance can pay anything.
  const unpaidMinor = leftMinor > 0n ? leftMinor : leftMinor + typedMinor;
  const covers = unpaidMinor <= records.advanceMinor;
  // An advance that is too small is used on the bill's page, after the save. Users who may not see the bill's prices
  // have no button for it there.
  const isOffered = unpaidMinor > 0n && (covers ? !session.keepsAdvance : maySeePrices(setup.can, state.docType));
  const isUsedUp = fromAdvanceMinor > 0n && fromAdvanceMinor === records.advanceMinor;
  return {
    /**
     * The part of the advance that the save uses. If the save uses none, the whole advance, unless the user cannot use
     * it or has declined to.
     */
    advance: amountIfAny(fromAdvanceMinor > 0n || !isOffered ? fromAdvanceMinor : records.advanceMinor),
    /**
     * Whether the advance covers what is left to pay. If not, the switch for the full payment would also book the rest
     * as paid.
     */
    advanceCovers: covers,
    /** The typed or filled in money that the save books beside an advance that is too small for the bill. */
    besideAdvance: isUsedUp ? amountIfAny(typedMinor) : null,
  };
}

export function receivedGroup(drawing: EditorDrawing) {
  const { figures, records, setup, errors, actions } = drawing;
  const { state, totals, linked, onBillMinor, fromAdvanceMinor } = figures;
  const rows = state.receivedRows;
  const total = totalReceived(state, linked, totals.ok ? totals.grandTotal : null);
  const dueMinor = (totals.ok ? figures.payableMinor : 0n) - rupeesToPaise(total) - fromAdvanceMinor;
  const restIsAdvance = fromAdvanceMinor > 0n;
  const { paidUpToMinor } = figures;
  const refusedDiscounts = paidUpToMinor === null ? [] : unlinkedDiscounts(records.receipts, paidUpToMinor);
  return {
    ...actions.received,
    show: takesReceived(state),
    asWhole: paidAsWhole(state),
    direction: paysOut(state.docType) ? ('paid' as const) : ('received' as const),
    wholeTotal: takesWholeTotal(state),
    rows,
    way: wayOf(state),
    postDated: setup.postDated,
    reference: commonReference(rows),
    showReference: rows.length > 1 || rows.some(({ mode }) => mode !== 'cash'),
    rowError: errors.rowError,
    onBill: amountView(onBillMinor),
    total: decimalView(total),
    linked: linked.gt(0) ? decimalView(linked) : null,
    receipts: records.receipts,
    balance: amountView(dueMinor),
    /**
     * On a return: the payments of its bill with a discount. On a bill: those that keep the save from lowering it,
     * until their discount is set to 0.
     */
    discounts: [...records.discounts, ...refusedDiscounts].map(({ number, discountMinor }) => ({
      number,
      amount: amountView(discountMinor).text,
    })),
    discountLeft: amountIfAny(records.discountMinor),
    /** The paid total at which the document counts as paid in full. */
    inFull: amountView(figures.payableMinor - records.discountMinor).value,
    /** The unpaid rest of a bill that was paid in part, or what a return does not pay back. */
    rest: takesReceived(state) && (total.gt(0) || isReturn(state.docType)) ? amountIfAny(dueMinor) : null,
    /** Whether the save pays the rest from the party's advance. */
    restIsAdvance,
    ...advanceGroup(drawing),
    /** What the save gives back to the party's advance, because payments and returns settle more than the total. */
    toAdvance: refusedDiscounts.length > 0 ? null : amountIfAny(figures.toAdvanceMinor),
    modes: receiptModeOptions,
    bankAccounts: setup.bankAccounts,
  };
}

/** The money that is paid with a document: its whole amount if it is paid in full at once. */
const moneyOf = (state: EditorState, payableMinor: bigint) =>
  state.paymentMode === 'cash' ? payableMinor : rupeesToPaise(paidOnBill(state));

/**
 * The date on which money counts that is added to a stored document, or paid back from it. Null if there is no such
 * money, or if the document is of today.
 */
export function moneyDates({ figures: { state, totals, payableMinor }, session: { stored, baseline } }: EditorDrawing) {
  if (!stored || !baseline || !totals.ok) return { addedOn: null, refundedOn: null };
  const storedMinor = moneyOf(baseline, stored.payableMinor);
  const nowMinor = moneyOf(state, payableMinor);
  // A lower amount on the same total is no refund: the amount was mistyped.
  const isSmaller = payableMinor < stored.payableMinor;
  return {
    addedOn: addedLater(state.docDate, storedMinor, nowMinor),
    refundedOn: isSmaller ? refundedLater(state.docDate, storedMinor, nowMinor) : null,
  };
}

/** The company's charges in their order, and then those that only this document has. */
export function chargeRows({ figures: { state }, setup, errors, lineTotal, chargesGst, show }: EditorDrawing) {
  const lines = state.lines.filter(({ kind }) => kind === 'charge');
  const lineOf = (name: string) => lines.find((line) => sameChargeName(line.name, name));
  const known = setup.settings.charges.filter(({ name, on }) => on || lineOf(name));
  const others = lines.filter((line) => !known.some(({ name }) => sameChargeName(line.name, name)));
  // A supplier may charge GST on a charge that the company itself bills without. The return of a bill keeps its taxes.
  const anyTax = supplierIssued(state.docType) && show.gst && !state.returning;
  const isTaxed = (line: EditorLine | undefined) => line !== undefined && isGstCode(line.taxCode);
  const rowOf = (name: string, line: EditorLine | undefined, taxed: boolean) => ({
    noGst: chargesGst && !taxed && line !== undefined && lineNumbers(line).unitPrice.gt(0),
    name,
    amount: line?.unitPrice ?? '',
    lineKey: line?.key ?? null,
    taxValue: line ? taxChoiceIdOf(line, setup.taxChoices) : null,
    sac: line?.hsnSac ?? '',
    sacError: line ? errors.lineError(line.key, 'name') : null,
    amountError: line ? errors.lineError(line.key, 'price') : null,
    taxOn: (taxed || anyTax || isTaxed(line)) && !line?.unitPrice.trim().startsWith('-'),
    total: (line && lineTotal(line.key)?.withTax) ?? '0.00',
  });
  return [
    ...known.map(({ name, rate }) => rowOf(name, lineOf(name), rate !== null)),
    ...others.map((line) => rowOf(line.name, line, isTaxed(line))),
  ];
}
