import type { BillReceiptRow } from '@/data/payments/allocations';
import { Allocation } from '@/domain/documents/allocation';

/**
 * Whether part of a payment with a discount is unlinked when the linked payments are lowered to `paidUpToMinor`. The
 * save then fails, so the form must not announce an advance.
 */
export const unlinksDiscount = (receipts: readonly BillReceiptRow[], paidUpToMinor: bigint): boolean =>
  Allocation.trim(paidUpToMinor, 0n, receipts).links.some(
    ({ discountMinor, amountMinor }, index) => discountMinor > 0n && amountMinor !== receipts[index]?.amountMinor,
  );
