import type { ItemTxnRow } from '@/data/stock/itemTransactions';
import type { DocRowTarget } from '../shared/documents/docRowTarget';

/** Openings, adjustments and transfers have no menu. */
export function itemTxnTarget({ source, id, docType, number }: ItemTxnRow): DocRowTarget | null {
  return source === 'invoice' ? { source, id, docType, number } : null;
}
