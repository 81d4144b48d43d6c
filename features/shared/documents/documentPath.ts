import { docPaths } from '@/core/navigation/docPaths';
import { paths } from '@/core/navigation/paths';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { parseDocType } from '@/domain/documents/documentTypes';

/**
 * The page that opens for a row of a transaction list. Null if there is none, e.g. for estimates and opening balances.
 */
export function documentPath(kind: string, id: string): string | null {
  if (kind === 'payment_in') return paths.paymentView(id);
  if (kind === 'payment_out') return paths.paymentOutView(id);
  return DocTypeSets.takeMoney.has(kind) ? docPaths(parseDocType(kind)).view(id) : null;
}

/** The page that prints the document in a row of a transaction list. Null if there is none, e.g. for orders. */
export function documentPrintPath(kind: string, id: string): string | null {
  if (kind === 'payment_in') return paths.paymentPrint(id);
  if (kind === 'payment_out') return paths.paymentOutPrint(id);
  return DocTypeSets.posting.has(kind) ? docPaths(parseDocType(kind)).print(id) : null;
}
