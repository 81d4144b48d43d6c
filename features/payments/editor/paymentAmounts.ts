import type { PlainMessageId } from '@/core/messages/useT';
import type { OpenBillRow } from '@/data/payments/allocations';
import { toPaise } from '../../shared/values/paiseText';
import type { PaymentEditorState } from './paymentState';

type Amounts = Pick<PaymentEditorState, 'amount' | 'moreRows' | 'discount'>;

/** Typed rupees as paise; null when blank. Nothing in a payment is below zero. */
export function toMinor(text: string): bigint | null | 'invalid' {
  const paise = toPaise(text);
  return typeof paise === 'bigint' && paise < 0n ? 'invalid' : paise;
}

/** For sums: what is blank or no amount adds nothing. */
export function countedMinor(text: string): bigint {
  const paise = toMinor(text);
  return typeof paise === 'bigint' ? paise : 0n;
}

/** The money of all rows; null while none of them holds an amount. */
export function receivedMinor({ amount, moreRows }: Amounts): bigint | null {
  const typed = [amount, ...moreRows.map((row) => row.amount)].map(toMinor).filter((one) => typeof one === 'bigint');
  return typed.length === 0 ? null : typed.reduce((sum, one) => sum + one);
}

/** What the payment can put on bills: a discount settles them as money does. */
export const settlesMinor = (state: Amounts): bigint => (receivedMinor(state) ?? 0n) + countedMinor(state.discount);

export const linkedTotalMinor = (links: PaymentEditorState['links']): bigint =>
  [...links.values()].reduce((sum, text) => sum + countedMinor(text), 0n);

/** The most that may be put on a bill. A saved link keeps its amount, even when the bill owes less by now. */
export const rowCap = ({ openMinor, linkedHereMinor }: OpenBillRow): bigint =>
  openMinor > linkedHereMinor ? openMinor : linkedHereMinor;

export interface BillSummaryRow extends Pick<OpenBillRow, 'invoiceId' | 'docType' | 'number' | 'docDate' | 'dueDate'> {
  readonly totalMinor: bigint;
  readonly capMinor: bigint;
  /** As typed; empty without a link. */
  readonly value: string;
  readonly linked: boolean;
  readonly error: PlainMessageId | null;
}

export interface PaymentSummary {
  readonly amountMinor: bigint | null;
  readonly discountMinor: bigint;
  readonly totalMinor: bigint;
  readonly linkedMinor: bigint;
  /** Below zero when the links are more than the total. */
  readonly unusedMinor: bigint;
  /** What the open bills owe altogether, without this payment. */
  readonly toReceiveMinor: bigint;
  readonly rows: readonly BillSummaryRow[];
}

function billRow(bill: OpenBillRow, value = ''): BillSummaryRow {
  const { invoiceId, docType, number, docDate, dueDate, grandTotalMinor: totalMinor } = bill;
  const capMinor = rowCap(bill);
  const paise = toMinor(value) ?? 0n;
  const error = paise === 'invalid' ? 'err_numberInvalid' : paise > capMinor ? 'pay_err_rowAboveBalance' : null;
  return { invoiceId, docType, number, docDate, dueDate, totalMinor, capMinor, value, linked: value !== '', error };
}

export function summarizePayment(state: PaymentEditorState, bills: readonly OpenBillRow[]): PaymentSummary {
  const totalMinor = settlesMinor(state);
  const linkedMinor = linkedTotalMinor(state.links);
  return {
    amountMinor: receivedMinor(state),
    discountMinor: countedMinor(state.discount),
    totalMinor,
    linkedMinor,
    unusedMinor: totalMinor - linkedMinor,
    toReceiveMinor: bills.reduce((sum, { openMinor }) => sum + openMinor, 0n),
    rows: bills.map((bill) => billRow(bill, state.links.get(bill.invoiceId))),
  };
}
