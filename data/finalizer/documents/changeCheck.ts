import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { changeRefusal, type DocumentFacts } from '@/domain/documents/documentChange';
import { documentFactsOf, readTies } from '../../documents/documentTies';
import { linesQuery } from '../../documents/invoiceLine';
import type { DbTransaction, Row } from '../../store/database';
import { text } from '../../store/rowReaders';
import { FinalizeException } from '../failures';

/** A document as it was, with its lines: once it is written anew, nobody can read them any more. */
export interface FormerDocument {
  readonly document: Row;
  readonly lines: readonly Row[];
}

const factsOf = ({ document, lines }: FormerDocument): DocumentFacts => documentFactsOf(document, lines);

/** Call it once a document is written with all that belongs to it: a refusal takes everything back. */
export async function assertMayBecome(tx: DbTransaction, former: FormerDocument | null, document: Row): Promise<void> {
  const isReturn = DocTypeSets.returns.has(text(document, 'doc_type')) && Boolean(document.ref_invoice_id);
  if (!former && !isReturn) return;
  const ties = await readTies(tx, document);
  const { sql, params } = linesQuery(text(document, 'id'));
  // Only what came back is compared line by line.
  const lines = ties.returned || ties.returns.length > 0 ? await tx.getAll(sql, params) : [];
  const refusal = changeRefusal(former && factsOf(former), documentFactsOf(document, lines), ties);
  if (refusal) throw new FinalizeException(refusal);
}

/** Call it before a document is taken off the books: its ties go with it. */
export async function assertMayEnd(tx: DbTransaction, document: Row): Promise<void> {
  const refusal = changeRefusal(documentFactsOf(document, []), null, await readTies(tx, document));
  if (refusal) throw new FinalizeException(refusal);
}
