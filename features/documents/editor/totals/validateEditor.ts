import type { PlainMessageId } from '@/core/messages/useT';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { DocTypeSpec } from '@/domain/documents/documentTypes';
import { REFERENCE_MAX, SUPPLIER_BILL_NO_MAX } from '@/domain/documents/referenceLimits';
import { type Decimal, zero } from '@/domain/money/decimal';
import { mostMinor } from '@/domain/money/mostMinor';
import { Rounding } from '@/domain/money/rounding';
import { parsePoints } from '@/domain/parties/loyalty';
import { isRealDay } from '@/domain/shared/dateShape';
import { isReturn } from '../../../shared/documents/docFamily';
import { countedPaise, toPaise } from '../../../shared/values/paiseText';
import { isBadAmount, parseAmount, readAmount } from '../../../shared/values/parseAmount';
import type { EditorLine } from '../state/editorLine';
import {
  advanceOnBill,
  needsParty,
  paidAboveTotalText,
  paidAsWhole,
  paidInFull,
  paidOnBill,
  paysOut,
  takesPoints,
  takesReceived,
  takesWholeTotal,
} from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { bearsGst, isLiveLine, lineNumbers, perLine } from '../state/lineNumbers';
import type { TotalsErrorId } from './computeTotals';

export const lineFields = ['name', 'qty', 'price', 'discount', 'tax', 'mrp'] as const;
export type LineField = (typeof lineFields)[number];
export type PaidRowField = 'amount' | 'reference' | 'chequeDate' | 'bank';

export type EditorField =
  | 'party'
  | 'docDate'
  | 'docTime'
  | 'loyalty'
  | 'dueDate'
  | 'placeOfSupply'
  | 'expenseAccountCode'
  | 'number'
  | 'refInvoiceNumber'
  | 'refInvoiceDate'
  | 'supplierBillNo'
  | 'supplierBillDate'
  | 'poDate'
  | 'lines'
  | 'docDiscount'
  | 'roundOff'
  | 'received'
  | `line:${string}:${LineField}`
  | `paid:${string}:${PaidRowField}`;

/** Messages by field, in the order in which the errors were found. */
export type EditorErrors = Partial<Record<EditorField, PlainMessageId>>;

export interface EditorCheck {
  readonly errors: Readonly<EditorErrors>;
  readonly first: PlainMessageId | null;
  readonly blocking: boolean;
}

export function editorCheckOf(errors: EditorErrors): EditorCheck {
  const first = Object.values(errors)[0] ?? null;
  return { errors, first, blocking: first !== null };
}

type Rule = readonly [field: EditorField, broken: boolean, message: PlainMessageId];

const errorsOf = (rules: readonly Rule[]): EditorErrors =>
  Object.fromEntries(rules.filter(([, broken]) => broken).map(([field, , message]) => [field, message]));

const isBlank = (text: string) => text.trim() === '';
const isBadDay = (text: string) => !isBlank(text) && !isRealDay(text);
const isUnlike = (text: string, form: RegExp) => !isBlank(text) && !form.test(text.trim());
const isLonger = (text: string, max: number) => text.trim().length > max;

const isBadRupees = (text: string) => toPaise(text) === 'invalid' || countedPaise(text) < 0n;

const isBadDiscount = (entry: string | null, percent: string, amount: string) =>
  entry === 'pct' ? isBadAmount(percent, 100) : isBadAmount(amount);

/** Whether a discount in rupees is more than the line costs. Totals cannot be computed then. */
function isBeyondLine(line: EditorLine): boolean {
  const { qty, unitPrice } = lineNumbers(line);
  const discount = line.discountEntry === 'amount' ? readAmount(line.discount) : null;
  return discount !== null && Rounding.round(qty.times(unitPrice).minus(discount), Rounding.line).lt(0);
}

/**
 * The largest amount that a line can have, in rupees. No line costs as much, but a barcode may be scanned into the
 * quantity field by mistake.
 */
const LINE_MAX = mostMinor / 100;

function headerErrors(state: EditorState, spec: DocTypeSpec): EditorErrors {
  const { docDate, dueDate, loyaltyPoints } = state;
  const expense = state.docType === 'expense';
  const purchase = state.docType === 'purchase';
  const note = isReturn(state.docType);
  const dueError = isBadDay(dueDate) ? 'sales_err_dateInvalid' : 'sales_err_dueBeforeDate';
  const redeems = takesPoints(state) && state.loyaltyUse && !isBlank(loyaltyPoints);
  return errorsOf([
    ['party', !state.partyId && needsParty(state, spec), 'sales_err_partyRequired'],
    ['docDate', !isRealDay(docDate), 'sales_err_dateInvalid'],
    // Imported bills can have seconds.
    ['docTime', isUnlike(state.docTime, /^([01]\d|2[0-3])(:[0-5]\d){1,2}$/), 'sales_err_timeInvalid'],
    ['loyalty', redeems && parsePoints(loyaltyPoints) === null, 'loyalty_err_points'],
    // The due date is compared with the document's date only if that date is valid.
    ['dueDate', isBadDay(dueDate) || (isRealDay(docDate) && !isBlank(dueDate) && dueDate < docDate), dueError],
    ['placeOfSupply', isBlank(state.placeOfSupply), 'sales_err_placeOfSupply'],
    ['expenseAccountCode', expense && !state.expenseAccountCode, 'exp_err_categoryPick'],
    ['number', expense && isUnlike(state.number ?? '', /^[A-Za-z0-9/-]{1,16}$/), 'exp_err_numberInvalid'],
    ['refInvoiceNumber', note && isLonger(state.refInvoiceNumber, SUPPLIER_BILL_NO_MAX), 'ret_err_refNumberTooLong'],
    ['refInvoiceDate', note && isBadDay(state.refInvoiceDate), 'sales_err_dateInvalid'],
    ['supplierBillNo', purchase && isLonger(state.supplierBillNo, SUPPLIER_BILL_NO_MAX), 'purchase_err_billNoTooLong'],
    ['supplierBillDate', purchase && isBadDay(state.supplierBillDate), 'sales_err_dateInvalid'],
    ['poDate', isBadDay(state.poDate), 'sales_err_dateInvalid'],
    ['lines', !state.lines.some(isLiveLine), 'sales_err_noLines'],
  ]);
}

export const lineErrors = perLine((line): EditorErrors => {
  if (!isLiveLine(line)) return {};
  const of = (field: LineField) => `line:${line.key}:${field}` as const;
  const item = line.kind === 'item';
  const mayDeduct = !item && !bearsGst(line);
  const badPrice = mayDeduct ? parseAmount(line.unitPrice) === 'invalid' : isBadAmount(line.unitPrice);
  const { qty, unitPrice } = lineNumbers(line);
  const noQty = item && !qty.gt(0);
  return errorsOf([
    [of('name'), item && !line.itemId && isBlank(line.name), 'sales_err_lineItem'],
    [of('name'), !item && isUnlike(line.hsnSac, /^\d{4,8}$/), 'charges_err_sac'],
    [of('qty'), noQty, 'sales_err_lineQty'],
    [of('qty'), parseAmount(line.qty) === 'invalid', 'err_numberInvalid'],
    // A negative free quantity would change the stock in the wrong direction.
    [of('qty'), !noQty && isBadAmount(line.freeQty), 'err_numberInvalid'],
    [of(qty.gt(unitPrice) ? 'qty' : 'price'), qty.times(unitPrice).gt(LINE_MAX), 'err_numberInvalid'],
    [of('price'), badPrice, 'err_numberInvalid'],
    [of('discount'), isBeyondLine(line), 'itemError_discount_invalid'],
    [of('discount'), isBadDiscount(line.discountEntry, line.discountPct, line.discount), 'err_numberInvalid'],
    [of('tax'), isBadAmount(line.gstRate, 100), 'err_numberInvalid'],
    [of('mrp'), isBadAmount(line.mrp), 'err_numberInvalid'],
  ]);
});

function receivedError(state: EditorState, total: Decimal, linked: Decimal): PlainMessageId | null {
  const pays = paysOut(state.docType);
  const paid = paidOnBill(state);
  // Only loyalty points can make the total negative, and they have a message of their own.
  if (total.lt(0)) return null;
  if (linked.gt(total)) return pays ? 'purchase_err_linkedAboveTotal' : 'sales_err_linkedAboveTotal';
  // An advance has a message of its own, because the user cannot change its amount here.
  if (advanceOnBill(state).gt(total)) return state.invoiceId ? 'src_err_advanceKept' : 'src_err_advanceAboveTotal';
  if (paid.plus(linked).gt(total)) return paidAboveTotalText(state.docType);
  return paidInFull(state) && !takesWholeTotal(state) && paid.lt(total) ? 'exp_err_paymentNotTotal' : null;
}

export function receivedCheck(state: EditorState, total: Decimal | null, linked: Decimal): EditorErrors {
  const asWhole = paidAsWhole(state);
  if (!takesReceived(state) && !asWhole) return {};
  const whole = asWhole || takesWholeTotal(state) ? total : null;
  const rules = state.receivedRows.flatMap((row): Rule[] => {
    const of = (field: PaidRowField) => `paid:${row.key}:${field}` as const;
    const pays = whole ? whole.gt(0) : countedPaise(row.amount) > 0n;
    return [
      [of('amount'), !whole && isBadRupees(row.amount), 'err_numberInvalid'],
      [of('reference'), isLonger(row.reference, REFERENCE_MAX), 'purchase_err_referenceTooLong'],
      [of('chequeDate'), row.mode === 'cheque' && isBadDay(row.chequeDate), 'pay_err_chequeDate'],
      [of('bank'), pays && modeTakesBank(row.mode) && !row.bankAccountId, 'pay_err_bankRequired'],
    ];
  });
  const received = total && receivedError(state, total, linked);
  return { ...errorsOf(rules), ...(received && { received }) };
}

export interface ValidateEditorOptions {
  /** The total less loyalty points. Null while the totals cannot be computed. */
  readonly grandTotal?: Decimal | null;
  /** The part of the total that linked payments and set-offs settle. */
  readonly linked?: Decimal;
  readonly totalsErrorId?: TotalsErrorId;
}

export function validateEditor(
  state: EditorState,
  spec: DocTypeSpec,
  { grandTotal = null, linked = zero, totalsErrorId }: ValidateEditorOptions = {},
): EditorCheck {
  const errors = headerErrors(state, spec);
  for (const line of state.lines) {
    Object.assign(errors, lineErrors(line));
    // People type a minus for goods that come back. The message then says where to enter them.
    const qtyField = `line:${line.key}:qty` as const;
    const isMinus = state.docType === 'sale' && lineNumbers(line).qty.lt(0);
    if (isMinus && errors[qtyField] === 'sales_err_lineQty') errors[qtyField] = 'sales_err_lineQtyMinus';
  }
  const badDiscount =
    state.docDiscountEntry === 'pct' ? isBadAmount(state.docDiscountPct, 100) : isBadRupees(state.docDiscount);
  const discountError = badDiscount ? 'err_numberInvalid' : totalsErrorId;
  if (discountError) errors.docDiscount = discountError;
  return editorCheckOf(Object.assign(errors, receivedCheck(state, grandTotal, linked)));
}

export function totalReceived(state: EditorState, linked: Decimal, grandTotal: Decimal | null): Decimal {
  if (grandTotal && takesWholeTotal(state)) return grandTotal;
  return takesReceived(state) ? paidOnBill(state).plus(linked) : zero;
}
