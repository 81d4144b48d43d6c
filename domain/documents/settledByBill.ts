import type { AllocationRow } from './allocation';

/** Adds up links by bill. A bill can have two links to the same payment, if two offline devices have each made one. */
export function settledByBill(links: readonly AllocationRow[]): AllocationRow[] {
  const sums = new Map<string, bigint>();
  for (const { invoiceId, amountMinor } of links) sums.set(invoiceId, (sums.get(invoiceId) ?? 0n) + amountMinor);
  return [...sums].map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor }));
}
