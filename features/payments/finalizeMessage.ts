import { refusalMessage } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import { FinalizeException, type RefusalCode } from '@/data/finalizer/failures';

/** The refusals that have a message of their own for payments. */
const ofPayments: ReadonlySet<RefusalCode> = new Set([
  'period_locked',
  'cheque_closed',
  'over_allocated',
  'link_exceeds_balance',
  'link_other_party',
  'link_bill_not_open',
  'link_bill_not_credit_sale',
  'link_bill_not_credit_purchase',
  'amount_not_positive',
  'reference_too_long',
  'discount_negative',
  'link_other_firm',
  'payment_firm_locked',
  'firm_not_found',
]);

/** The message for a refusal in `ofPayments`. Null for any other error, which needs a general message. */
export function finalizeMessage(error: unknown): PlainMessageId | null {
  return error instanceof FinalizeException && ofPayments.has(error.refusal.code) ? refusalMessage(error) : null;
}
