import { addDays } from '@/core/calendar/calendar';
import { readStoredList, storedName } from './storedList';

export interface PaymentTerm {
  readonly name: string;
  readonly days: number;
}

/** Ten years. */
export const TERM_DAYS_MAX = 3650;

export function parsePaymentTerms(stored: unknown): PaymentTerm[] {
  return readStoredList(stored, (entry) => {
    const { days } = entry;
    if (typeof days !== 'number' || !Number.isFinite(days)) return null;
    return { name: storedName(entry), days: Math.min(Math.max(Math.round(days), 0), TERM_DAYS_MAX) };
  });
}

export const dueDateFor = (docDate: string, days: number): string => addDays(docDate, days);

/** The payment term that leads to this due date. Null if there is none. */
export function termForDueDate(
  terms: readonly PaymentTerm[],
  docDate: string,
  dueDate: string | null,
): PaymentTerm | null {
  return terms.find(({ days }) => dueDateFor(docDate, days) === dueDate) ?? null;
}
