import { versionOf } from '@/data/finalizer/filledFrom';
import type { Payment } from '@/data/payments/payment';
import type { AllocationRow } from '@/domain/documents/allocation';
import { settledByBill } from '@/domain/documents/settledByBill';
import { blankPaidRow } from '../../documents/editor/state/paidRow';
import { minorText } from '../../shared/values/amounts';
import { blankPayment, type PaymentEditorState } from './paymentState';

/** Fills the form from a stored payment. Its links keep their amounts until the user changes them. */
export function editorFromPayment(
  payment: Payment,
  links: readonly AllocationRow[],
  partyName: string,
): PaymentEditorState {
  const { kind, branchId, firmId, partyId, payDate } = payment;
  const [head = { ...payment, id: '', chequeDate: '' }, ...others] = payment.rows;
  return {
    ...blankPayment({ kind, branchId, firmId, partyId, partyName, today: payDate, mode: head.mode }),
    paymentId: payment.id,
    revision: payment.revision,
    version: versionOf(payment),
    number: payment.number,
    bankAccountId: head.bankAccountId,
    reference: head.reference,
    headRowId: head.id,
    chequeDate: head.chequeDate,
    notes: payment.notes,
    amount: minorText(head.amountMinor),
    moreRows: others.map(({ amountMinor, ...row }) => blankPaidRow({ ...row, amount: minorText(amountMinor) })),
    discount: minorText(payment.discountMinor),
    links: new Map(settledByBill(links).map(({ invoiceId, amountMinor }) => [invoiceId, minorText(amountMinor)])),
    auto: false,
  };
}
