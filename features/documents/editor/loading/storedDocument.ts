import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { Decimal } from '@/domain/money/decimal';
import type { BillLinkEntry, EditorState } from '../state/editorState';
import { type BilledItem, billedItems } from '../totals/billedStock';

interface Booked {
  /**
   * The result of `versionOf` when the form was filled or last saved. A save is refused if the stored document has
   * another version, because it was changed elsewhere since.
   */
  readonly version: string;
  /** Whether the document was made from others, e.g. from an order. */
  readonly converted: boolean;
  /** The total less the value of redeemed points. */
  readonly payableMinor: bigint;
  /** The document's set-offs against other bills and returns. */
  readonly links: readonly BillLinkEntry[];
}

/** Data of the stored document that is being edited. */
export interface StoredDocument extends Booked {
  readonly docType: DocType;
  readonly firmId: string;
  readonly branchId: string;
  /** The customer who owes the document's amount. Null unless it is a sale on credit. */
  readonly debtorId: string | null;
  /** The quantities that the document took from its godown, by item id. */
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

/**
 * Returns what the stored document took from a godown, or from any godown if the id is null. Returns null if there is
 * no stored document, or if it has another godown.
 */
export const takenFrom = (godownId: string | null, stored: StoredDocument | null): StoredDocument['taken'] | null =>
  stored && (godownId === null || stored.branchId === godownId) ? stored.taken : null;

/**
 * The stock that a document can take. It includes the quantity that the document took when it was last saved, because
 * the next save first puts that quantity back into stock.
 */
export function stockWithOwn(
  stock: Decimal,
  itemId: string,
  godownId: string | null,
  stored: StoredDocument | null,
): Decimal {
  const own = takenFrom(godownId, stored)?.get(itemId);
  return own ? stock.plus(own.qty) : stock;
}
