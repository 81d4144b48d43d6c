import type { Invoice } from '@/data/documents/invoice';

/**
 * Documents in a foreign currency cannot be edited: the editor would save their amounts in the company's own currency.
 */
export const isEditable = (inv: Invoice): boolean =>
  inv.status === 'finalized' && !inv.lockedReason && inv.exchangeRate.eq(1);
