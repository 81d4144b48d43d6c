import type { AllocationRow } from '@/domain/documents/allocation';
import type { NumberIssue, SplitRow } from '../records';

/** A receipt (money in) or a payment-out, as the payment editor hands it over to be saved. */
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
  /** Counts only without `rows`: with them the first row's mode is the payment's. */
  readonly mode: string;
  readonly bankAccountId?: string | null;
  readonly reference?: string;
  /** With `rows`, their sum. */
  readonly amountMinor: bigint;
  /** Settles bills as money does: links may add up to the amount and the discount together. */
  readonly discountMinor?: bigint;
  /** A stored row keeps its id, or the cheque on it could no longer be told from a new one. */
  readonly rows?: readonly SplitRow[] | null;
  readonly notes?: string;
  /** All bills that the payment settles from now on; what is missing here is no longer settled by it. */
  readonly links: readonly AllocationRow[];
  /** Absent means the device's own series. An amendment reads it only where another payment of the new year bears its number. */
  readonly issue?: NumberIssue;
}
