import { useMemo } from 'react';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { deletingWords, refusalWords } from '@/core/messages/refusals';
import { returnedLinesQuery, returnsQuery } from '@/data/documents/billReturns';
import { documentFactsOf, mapTies, returnFactsOf, tiesQuery } from '@/data/documents/documentTies';
import { invoiceQuery, mapInvoice } from '@/data/documents/invoice';
import { linesQuery } from '@/data/documents/invoiceLine';
import type { Row } from '@/data/store/database';
import { returnedLines } from '@/domain/documents/agreedGoods';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import {
  type ChangeRefusal,
  changeRefusal,
  type DocumentFacts,
  type DocumentTies,
} from '@/domain/documents/documentChange';
import { useLockedDay } from '../shared/editing/lockedDay';
import { isEditable } from './editor/loading/isEditable';

const asRows = (rows: readonly Row[]) => rows;

export type DocumentRules = ReturnType<typeof useDocumentRules>;

/**
 * Tells which changes to a stored document are allowed, so that forms offer no others. The rules stay up to date. If
 * `id` is null, nothing is read and no change is refused.
 */
export function useDocumentRules(id: string | null) {
  const document = useRecordQuery(id ? invoiceQuery(id) : null, asRows);
  const lines = useRecordQuery(id ? linesQuery(id) : null, asRows);
  const ties = useRecordQuery(id ? tiesQuery(id) : null, mapTies);
  const returnDocs = useRecordQuery(id ? returnsQuery(id) : null, asRows);
  const returnDocLines = useRecordQuery(id ? returnedLinesQuery(id) : null, asRows);
  const lockedDay = useLockedDay();
  const read = allReads(document, lines, ties, returnDocs, returnDocLines);
  const [row] = document.data;
  // Memoized separately from `rules`, which are computed again after each query. With hundreds of lines, computing the
  // facts each time would take too long on a slow phone.
  const facts = useMemo(() => row && documentFactsOf(row, lines.data), [row, lines.data]);
  const rules = useMemo(() => {
    const returns = returnFactsOf(returnDocs.data, returnDocLines.data);
    const refusal = (after: DocumentFacts | null, now: Partial<DocumentTies> = {}): ChangeRefusal | null =>
      facts ? changeRefusal(facts, after, { ...ties.data, returns, returned: null, ...now }) : null;
    /**
     * Returns why the document cannot be changed to the values in `change`, or null if it can. `now` replaces stored
     * links that the form may have changed, e.g. those to payments.
     */
    const change = (change: Partial<DocumentFacts>, now?: Partial<DocumentTies>) =>
      facts ? refusal({ ...facts, ...change }, now) : null;
    const returnedOfBill = returnedLines(
      facts?.goods ?? [],
      returns.flatMap(({ goods }) => goods),
    );
    const deletionRefusal = refusal(null);
    const { bankedOn, advanceBilled } = ties.data;
    // A cheque that was deposited or withdrawn in a locked period cannot be re-opened. If it belongs to an order's
    // advance, the order cannot be cancelled or deleted.
    const isChequeLocked =
      DocTypeSets.orders.has(facts?.docType ?? '') && !advanceBilled && lockedDay(bankedOn) !== null;
    return {
      change,
      editable: row !== undefined && isEditable(mapInvoice(row)) && change({}) === null,
      /** The message that tells why the document can be neither cancelled nor deleted. Null if it can. */
      endRefusal: isChequeLocked
        ? ('src_err_chequeHolds' as const)
        : deletionRefusal && refusalWords(deletionRefusal, deletingWords),
      /** Whether goods or charges of this bill were returned. */
      hasReturns: returns.length > 0,
      /** Why the document's own discount and points can no longer be changed. Null if they can. */
      termsRefusal: change({ pointsC: -1n }),
      /**
       * How much of each line was returned, in base units, by the line's index. Lines without a return are left out.
       */
      returnedQtys: new Map(
        returnedOfBill.map(({ line, returnedQty }) => [lines.data.findIndex(({ id }) => id === line.id), returnedQty]),
      ),
    };
  }, [row, facts, lines.data, ties.data, returnDocs.data, returnDocLines.data, lockedDay]);
  return { ...rules, read };
}
