import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { changeRefusal, type DocumentFacts } from '@/domain/documents/documentChange';
import { documentFactsOf, readTies } from '../../documents/documentTies';
import { linesQuery } from '../../documents/invoiceLine';
import type { DbTransaction, Row } from '../../store/database';
import { text } from '../../store/rowReaders';
import { FinalizeException } from '../failures';

/** A document and its lines before an amendment. Read them first: the amendment deletes the stored lines. */
export interface FormerDocument {
  readonly document: Row;
  readonly lines: readonly Row[];
}

const factsOf = ({ document, lines }: FormerDocument): DocumentFacts => documentFactsOf(document, lines);

/**
 * Refuses a return or a change that conflicts with linked records, e.g. with payments. Call it after all rows of the
 * change are written.
 */
export async function assertMayBecome(tx: DbTransaction, former: FormerDocument | null, document: Row): Promise<void> {
  const isReturn = DocTypeSets.returns.has(text(document, 'doc_type')) && Boolean(document.ref_invoice_id);
  if (!former && !isReturn) return;
  const ties = await readTies(tx, document);
  const { sql, params } = linesQuery(text(document, 'id'));
  // Lines are only needed to compare a bill with its returns.
  const lines = ties.returned || ties.returns.length > 0 ? await tx.getAll(sql, params) : [];
  const refusal = changeRefusal(former && factsOf(former), documentFactsOf(document, lines), ties);
  if (refusal) throw new FinalizeException(refusal);
}

/**
 * Refuses to cancel or delete a document that other records depend on, e.g. a bill with returns. Call it before the
 * document's links are deleted, since the rules read them.
 */
export async function assertMayEnd(tx: DbTransaction, document: Row): Promise<void> {
  const refusal = changeRefusal(documentFactsOf(document, []), null, await readTies(tx, document));
  if (refusal) throw new FinalizeException(refusal);
}
