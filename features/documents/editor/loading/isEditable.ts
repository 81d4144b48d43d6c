import type { Invoice } from '@/data/documents/invoice';

/** The editor knows neither other currencies nor bills paid through a bank, and would save them as something else. */
export const isEditable = (inv: Invoice): boolean =>
  inv.status === 'finalized' && !inv.lockedReason && inv.exchangeRate.eq(1) && inv.paymentMode !== 'bank';
