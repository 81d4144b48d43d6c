import type { Invoice } from '@/data/documents/invoice';

/** The editor knows no other currencies, and would save such a document as something else. */
export const isEditable = (inv: Invoice): boolean =>
  inv.status === 'finalized' && !inv.lockedReason && inv.exchangeRate.eq(1);
