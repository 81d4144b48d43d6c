import type { PlainMessageId } from '@/core/messages/useT';
import { FinalizeException, type FinalizeFailure } from '@/data/finalizer/failures';

const messages = new Map<FinalizeFailure, PlainMessageId>([
  ['cheque_closed', 'chq_reopenToEdit'],
  ['over_allocated', 'pay_err_overAllocated'],
  ['link_exceeds_balance', 'pay_err_rowAboveBalance'],
  ['link_other_party', 'pay_err_otherParty'],
  ['link_bill_not_open', 'pay_err_billNotOpen'],
  ['link_bill_not_credit_sale', 'pay_err_billNotOpen'],
  ['link_bill_not_credit_purchase', 'pay_err_billNotOpen'],
  ['amount_not_positive', 'pay_err_amountRequired'],
  ['reference_too_long', 'purchase_err_referenceTooLong'],
  ['discount_negative', 'err_numberInvalid'],
  ['link_other_firm', 'firm_err_otherFirm'],
  ['payment_firm_locked', 'firm_err_linked'],
  ['firm_not_found', 'firm_err_notFound'],
]);

/** Why the books refused a payment, in the shop's words; null where there are none for it. */
export function finalizeMessage(error: unknown): PlainMessageId | null {
  if (!(error instanceof FinalizeException)) return null;
  if (error.message.startsWith('period_locked')) return 'sales_err_locked';
  return messages.get(error.message as FinalizeFailure) ?? null;
}
