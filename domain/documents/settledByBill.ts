import type { AllocationRow } from './allocation';

/** Two phones may each have linked one payment to the same bill: only their sum keeps what it settles there. */
export function settledByBill(links: readonly AllocationRow[]): AllocationRow[] {
  const sums = new Map<string, bigint>();
  for (const { invoiceId, amountMinor } of links) sums.set(invoiceId, (sums.get(invoiceId) ?? 0n) + amountMinor);
  return [...sums].map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor }));
}
