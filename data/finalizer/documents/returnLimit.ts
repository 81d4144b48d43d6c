import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type BillLeft, billLeft } from '../../documents/billLeft';
import type { DbTransaction } from '../../store/database';
import { FinalizeException } from '../failures';
import type { DocumentInput } from './documentInput';

/** Reads what can still be returned of the bill. Returns null if the document is not a return of a stored bill. */
export async function unreturnedOfBill(
  tx: DbTransaction,
  { docType, refInvoiceId, returnsKnown }: DocumentInput,
  noteId: string | null,
): Promise<BillLeft | null> {
  if (!DocTypeSets.returns.has(docType) || !refInvoiceId) return null;
  const unreturned = await billLeft(tx, refInvoiceId, noteId);
  // Refuses the return if other returns of the bill have changed since the form was filled. The form adds the bill's
  // charges, e.g. freight, only to the return of the last goods, so both returns might lack these charges.
  if (unreturned && typeof returnsKnown === 'string' && returnsKnown !== unreturned.returnsKnown) {
    throw new FinalizeException('changed_elsewhere');
  }
  return unreturned;
}
