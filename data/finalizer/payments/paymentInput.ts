import type { AllocationRow } from '@/domain/documents/allocation';
import type { NumberIssue, SplitRow } from '../records';

/** The values of a receipt (money in) or a payment-out that is to be saved. */
export interface PaymentInput {
  /** Absent means "in". An amendment keeps the stored kind. */
  readonly kind?: 'in' | 'out';
  readonly orgId: string;
  readonly companyId: string;
  readonly branchId: string;
  readonly firmId: string;
  readonly partyId?: string | null;
  /** YYYY-MM-DD. */
  readonly payDate: string;
  /** Ignored if there are `rows`: the payment then has the mode of the first row. */
  readonly mode: string;
  readonly bankAccountId?: string | null;
  readonly reference?: string;
  /** Must be the sum of `rows`, if there are any. */
  readonly amountMinor: bigint;
  /**
   * Discount given with the payment. It settles bills like money: the links may add up to the amount plus the discount.
   */
  readonly discountMinor?: bigint;
  /** Stored rows must keep their ids, since a deposited cheque is recognized by the id of its row. */
  readonly rows?: readonly SplitRow[] | null;
  readonly notes?: string;
  /**
   * All bills that the payment settles. An amendment unlinks all others, except those that another device has linked
   * since the form was filled (see `FilledFrom.links`).
   */
  readonly links: readonly AllocationRow[];
  /** How the payment gets a new number. If absent, this device issues the number itself. */
  readonly issue?: NumberIssue;
}
