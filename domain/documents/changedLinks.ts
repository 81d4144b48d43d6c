import type { AllocationRow } from './allocation';
import { settledByBill } from './settledByBill';

const amounts = (links: readonly AllocationRow[]) =>
  new Map(settledByBill(links).map(({ invoiceId, amountMinor }) => [invoiceId, amountMinor]));

/**
 * Returns the stored links with the changes that the user made in the form, or null if nothing was changed. Saving the
 * form's own list could undo what another device has saved.
 */
export function changedLinks(
  shown: readonly AllocationRow[],
  typed: readonly AllocationRow[],
  stored: readonly AllocationRow[],
): AllocationRow[] | null {
  const [before, after, result] = [amounts(shown), amounts(typed), amounts(stored)];
  const changed = [...new Set([...before.keys(), ...after.keys()])].filter((id) => before.get(id) !== after.get(id));
  for (const id of changed) {
    const amountMinor = after.get(id);
    if (amountMinor === undefined) result.delete(id);
    else result.set(id, amountMinor);
  }
  return changed.length > 0 ? [...result].map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor })) : null;
}
