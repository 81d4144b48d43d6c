import type { AllocationRow } from './allocation';

/**
 * Adds up links by bill. Two offline devices may each have linked the same payment to a bill, so that it has two links.
 */
export function settledByBill(links: readonly AllocationRow[]): AllocationRow[] {
  const sums = new Map<string, bigint>();
  for (const { invoiceId, amountMinor } of links) sums.set(invoiceId, (sums.get(invoiceId) ?? 0n) + amountMinor);
  return [...sums].map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor }));
}
