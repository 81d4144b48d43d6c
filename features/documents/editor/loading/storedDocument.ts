import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { Decimal } from '@/domain/money/decimal';
import type { BillLinkEntry, EditorState } from '../state/editorState';
import { type BilledItem, billedItems } from '../totals/billedStock';

interface Booked {
  /** As `versionOf` gives it. */
  readonly version: string;
  /** It was made from other documents. */
  readonly converted: boolean;
  /** Its total less the value of points. */
  readonly payableMinor: bigint;
  /** What it settles of other bills. */
  readonly links: readonly BillLinkEntry[];
}

/** What the books hold of the document that is being changed. */
export interface StoredDocument extends Booked {
  readonly docType: DocType;
  readonly firmId: string;
  readonly branchId: string;
  /** The party in whose balance it stands; null for all but a sale on credit. */
  readonly debtorId: string | null;
  /** By item, what it has taken out of its godown. */
  readonly taken: ReadonlyMap<string, BilledItem>;
}

export function storedDocumentOf(state: EditorState, booked: Booked): StoredDocument {
  const takesStock = DocTypeSpecs.of(state.docType).stockSign < 0;
  return {
    ...booked,
    docType: state.docType,
    firmId: state.firmId,
    branchId: state.branchId,
    debtorId: state.docType === 'sale' && state.paymentMode === 'credit' ? state.partyId : null,
    taken: billedItems(takesStock ? state.lines : [], true),
  };
}

/** What the stored document took from a godown, or with null from any; null if it took nothing there. */
export const takenFrom = (godownId: string | null, stored: StoredDocument | null): StoredDocument['taken'] | null =>
  stored && (godownId === null || stored.branchId === godownId) ? stored.taken : null;

/** The stock that a document may take from: what it took when it was stored goes back before it takes anew. */
export function stockWithOwn(
  stock: Decimal,
  itemId: string,
  godownId: string | null,
  stored: StoredDocument | null,
): Decimal {
  const own = takenFrom(godownId, stored)?.get(itemId);
  return own ? stock.plus(own.qty) : stock;
}
