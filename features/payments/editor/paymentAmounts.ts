import type { PlainMessageId } from '@/core/messages/useT';
import type { OpenBillRow } from '@/data/payments/allocations';
import { toPaise } from '../../shared/values/paiseText';
import type { PaymentEditorState } from './paymentState';

type Amounts = Pick<PaymentEditorState, 'amount' | 'moreRows' | 'discount'>;

/** Converts typed rupees to paise. Returns null if the text is blank. Negative amounts are invalid. */
export function toMinor(text: string): bigint | null | 'invalid' {
  const paise = toPaise(text);
  return typeof paise === 'bigint' && paise < 0n ? 'invalid' : paise;
}

/** Converts typed rupees to paise for a sum. Blank and invalid amounts count as 0. */
export function countedMinor(text: string): bigint {
  const paise = toMinor(text);
  return typeof paise === 'bigint' ? paise : 0n;
}

/** The amounts of all rows of the payment, added up without the discount. Null if no row has an amount. */
export function receivedMinor({ amount, moreRows }: Amounts): bigint | null {
  const typed = [amount, ...moreRows.map((row) => row.amount)].map(toMinor).filter((one) => typeof one === 'bigint');
  return typed.length === 0 ? null : typed.reduce((sum, one) => sum + one);
}

/** The amount that can settle bills: money and discount. */
export const settlesMinor = (state: Amounts): bigint => (receivedMinor(state) ?? 0n) + countedMinor(state.discount);

export const linkedTotalMinor = (links: PaymentEditorState['links']): bigint =>
  [...links.values()].reduce((sum, text) => sum + countedMinor(text), 0n);

/**
 * The highest amount that can be linked to a bill. A saved link keeps its amount even if less of the bill is open now.
 */
export const rowCap = ({ openMinor, linkedHereMinor }: OpenBillRow): bigint =>
  openMinor > linkedHereMinor ? openMinor : linkedHereMinor;

export interface BillSummaryRow extends Pick<OpenBillRow, 'invoiceId' | 'docType' | 'number' | 'docDate' | 'dueDate'> {
  readonly totalMinor: bigint;
  readonly capMinor: bigint;
  /** The linked amount as text. Empty without a link. */
  readonly value: string;
  readonly linked: boolean;
  readonly error: PlainMessageId | null;
}

export interface PaymentSummary {
  readonly amountMinor: bigint | null;
  readonly discountMinor: bigint;
  readonly totalMinor: bigint;
  readonly linkedMinor: bigint;
  /** The part of the payment that is not linked to bills. Negative if the links exceed the payment. */
  readonly unusedMinor: bigint;
  /** The open amount of all listed bills, before this payment. */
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
