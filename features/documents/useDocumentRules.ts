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
 * What the books would let become of a stored document, kept up to date: a form asks it before it offers something. Null asks
 * nothing, and refuses nothing.
 */
export function useDocumentRules(id: string | null) {
  const document = useRecordQuery(id ? invoiceQuery(id) : null, asRows);
  const lines = useRecordQuery(id ? linesQuery(id) : null, asRows);
  const ties = useRecordQuery(id ? tiesQuery(id) : null, mapTies);
  const notes = useRecordQuery(id ? returnsQuery(id) : null, asRows);
  const noteLines = useRecordQuery(id ? returnedLinesQuery(id) : null, asRows);
  const lockedDay = useLockedDay();
  const read = allReads(document, lines, ties, notes, noteLines);
  const [row] = document.data;
  // Apart from `rules`, which is worked out anew after each query: with hundreds of lines this takes a slow phone too long.
  const facts = useMemo(() => row && documentFactsOf(row, lines.data), [row, lines.data]);
  const rules = useMemo(() => {
    const returns = returnFactsOf(notes.data, noteLines.data);
    const refusal = (after: DocumentFacts | null, now: Partial<DocumentTies> = {}): ChangeRefusal | null =>
      facts ? changeRefusal(facts, after, { ...ties.data, returns, returned: null, ...now }) : null;
    /** Why it may not be changed like that, or null. `now` says what ties a form is about to take off or add. */
    const change = (change: Partial<DocumentFacts>, now?: Partial<DocumentTies>) =>
      facts ? refusal({ ...facts, ...change }, now) : null;
    const returnedOfBill = returnedLines(
      facts?.goods ?? [],
      returns.flatMap(({ goods }) => goods),
    );
    const ended = refusal(null);
    const { bankedOn, advanceBilled } = ties.data;
    // The cheque of a closed month cannot be re-opened: the order has to go on.
    const isHeld = DocTypeSets.orders.has(facts?.docType ?? '') && !advanceBilled && lockedDay(bankedOn) !== null;
    return {
      change,
      editable: row !== undefined && isEditable(mapInvoice(row)) && change({}) === null,
      /** Why it can be neither cancelled nor deleted, in words that name the way. */
      endsNot: isHeld ? ('src_err_chequeHolds' as const) : ended && refusalWords(ended, deletingWords),
      /** Why the discount and the points on the whole of it stay. */
      termsStay: change({ pointsC: -1n }),
      /** The places of the lines of which something came back, with how much of each, in base units. */
      cameBack: new Map(
        returnedOfBill.map(({ line, returnedQty }) => [lines.data.findIndex(({ id }) => id === line.id), returnedQty]),
      ),
    };
  }, [row, facts, lines.data, ties.data, notes.data, noteLines.data, lockedDay]);
  return { ...rules, read };
}
