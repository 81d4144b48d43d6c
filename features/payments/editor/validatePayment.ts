import type { PlainMessageId } from '@/core/messages/useT';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { OpenBillRow } from '@/data/payments/allocations';
import { REFERENCE_MAX } from '@/domain/documents/referenceLimits';
import { isRealDay } from '@/domain/shared/dateShape';
import type { PaidRow } from '../../documents/editor/state/paidRow';
import { countedMinor, summarizePayment, toMinor } from './paymentAmounts';
import type { PaymentEditorState } from './paymentState';

export type PaymentRowField = 'amount' | 'reference' | 'bank' | 'chequeDate';

export type PaymentErrorKey =
  | PaymentRowField
  | 'party'
  | 'payDate'
  | 'discount'
  | 'links'
  /** A field of one of `moreRows`, with the row's key. */
  | `pay:${string}:${PaymentRowField}`
  /** The amount linked to an open bill, with the bill's id. */
  | `row:${string}`;

export interface PaymentCheck {
  /** In the order in which they were found: a refused save reports the first. */
  readonly errors: Readonly<Partial<Record<PaymentErrorKey, PlainMessageId>>>;
  readonly first: PlainMessageId | null;
  readonly blocking: boolean;
}

const rowFaults = (row: Omit<PaidRow, 'key'>): Record<PaymentRowField, PlainMessageId | false> => ({
  amount: toMinor(row.amount) === 'invalid' && 'err_numberInvalid',
  reference: row.reference.trim().length > REFERENCE_MAX && 'purchase_err_referenceTooLong',
  bank: modeTakesBank(row.mode) && !row.bankAccountId && countedMinor(row.amount) > 0n && 'pay_err_bankRequired',
  chequeDate: row.mode === 'cheque' && row.chequeDate !== '' && !isRealDay(row.chequeDate) && 'pay_err_chequeDate',
});

export function validatePayment(
  state: PaymentEditorState,
  bills: readonly OpenBillRow[],
  { lockBefore = '' }: { readonly lockBefore?: string } = {},
): PaymentCheck {
  const errors: Partial<Record<PaymentErrorKey, PlainMessageId>> = {};
  function mark(key: PaymentErrorKey, message: PlainMessageId | false | null) {
    if (message) errors[key] ??= message;
  }
  const { amountMinor, unusedMinor, rows } = summarizePayment(state, bills);
  const head = rowFaults(state);

  mark('party', !state.partyId && (state.kind === 'out' ? 'pay_err_supplierRequired' : 'pay_err_partyRequired'));
  mark(
    'payDate',
    isRealDay(state.payDate) ? state.payDate < lockBefore && 'sales_err_locked' : 'sales_err_dateInvalid',
  );
  mark('amount', head.amount);
  mark('bank', head.bank);
  for (const row of state.moreRows) {
    for (const [field, fault] of Object.entries(rowFaults(row)))
      mark(`pay:${row.key}:${field as PaymentRowField}`, fault);
  }
  mark('chequeDate', head.chequeDate);
  // Only checked for a split payment: a payment that is stored without rows may have a longer reference.
  mark('reference', state.moreRows.length > 0 && head.reference);
  mark('amount', !amountMinor && 'pay_err_amountRequired');
  mark('discount', toMinor(state.discount) === 'invalid' && 'err_numberInvalid');
  for (const { invoiceId, error } of rows) if (error) mark(`row:${invoiceId}`, error);
  mark('links', amountMinor !== null && unusedMinor < 0n && 'pay_err_overAllocated');

  const first = Object.values(errors)[0] ?? null;
  return { errors, first, blocking: first !== null };
}
