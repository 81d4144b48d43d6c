import type { Invoice } from '@/data/documents/invoice';

/** A bill that was paid through a bank as a whole is none that the editor could write again. An expense is. */
const isKnownMode = ({ docType, paymentMode }: Invoice) => paymentMode !== 'bank' || docType === 'expense';

/** The editor knows no other currencies, and would save such a document as something else. */
export const isEditable = (inv: Invoice): boolean =>
  inv.status === 'finalized' && !inv.lockedReason && inv.exchangeRate.eq(1) && isKnownMode(inv);
