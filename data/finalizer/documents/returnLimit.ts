import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type BillLeft, billLeft } from '../../documents/billLeft';
import type { DbTransaction } from '../../store/database';
import { FinalizeException } from '../failures';
import type { DocumentInput } from './documentInput';

/** What a return finds left of its bill; null for any other document. */
export async function leftToReturn(
  tx: DbTransaction,
  { docType, refInvoiceId, returnsKnown }: DocumentInput,
  noteId: string | null,
): Promise<BillLeft | null> {
  if (!DocTypeSets.returns.has(docType) || !refInvoiceId) return null;
  const left = await billLeft(tx, refInvoiceId, noteId);
  // Of two people who each return a half, neither would give back what comes with the last of the goods.
  if (left && typeof returnsKnown === 'string' && returnsKnown !== left.returnsKnown) {
    throw new FinalizeException('changed_elsewhere');
  }
  return left;
}
