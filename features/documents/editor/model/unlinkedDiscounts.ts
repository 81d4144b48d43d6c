import type { BillReceiptRow } from '@/data/payments/allocations';
import { Allocation } from '@/domain/documents/allocation';

/**
 * Payments with a discount that would be partly unlinked if the linked payments are lowered to `paidUpToMinor`. If
 * there are any, the save fails, so the form names them and must not announce an advance.
 */
export function unlinkedDiscounts(receipts: readonly BillReceiptRow[], paidUpToMinor: bigint): BillReceiptRow[] {
  const { links } = Allocation.trim(paidUpToMinor, 0n, receipts);
  return receipts.filter(
    ({ discountMinor, amountMinor }, index) => discountMinor > 0n && amountMinor !== links[index]?.amountMinor,
  );
}
