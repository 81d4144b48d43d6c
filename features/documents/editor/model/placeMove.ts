import { useLayoutEffect, useMemo } from 'react';
import type { Invoice } from '@/data/documents/invoice';
import type { Party } from '@/data/parties/partyList';
import { Buyer } from '@/domain/gst/buyer';
import { stateFromGstin } from '@/domain/gst/gstin';
import { reduceEditorAll } from '../reducer/reduceEditor';
import type { EditorState } from '../state/editorState';
import type { EditorSession, OpenEditor } from './editorSession';
import { atListPrices, issuingFirm } from './issuingFirm';
import type { EditorSetup } from './useEditorSetup';

/** State codes of a document's place of supply, before and after its party's GSTIN was corrected. */
export interface PlaceMove {
  readonly from: string;
  readonly to: string;
  /** Whether the place of supply stays as it is, because goods were returned with its taxes. */
  readonly stays: boolean;
}

/**
 * Each save writes the party's current GSTIN to the document. Returns the new place of supply if that GSTIN is of
 * another state. Returns null if the user had chosen the place of supply. Also returns null for the return of a bill,
 * which keeps the GSTIN and the place of its bill.
 */
export function placeMoveOf(stored: Invoice | null, party: Party | null): Omit<PlaceMove, 'stays'> | null {
  if (!stored || !party || stored.partyId !== party.id || stored.refInvoiceId) return null;
  const { docType, buyerGstin, supplierGstin, placeOfSupply: from, agreed, sellerStateCode } = stored;
  const formerState = (buyerGstin || supplierGstin).slice(0, 2);
  const to = stateFromGstin((Buyer.side(docType) ? Buyer.snapshot(docType, party).gstin : party.gstin) ?? '');
  // Documents from older versions of the app do not store the party's state.
  const partyState = agreed?.partyState ?? (formerState || null);
  if (to === null || to === from || partyState === null) return null;
  // Older versions also saved the new GSTIN with the place of the former one. Such a document still has to move.
  const isStale = to !== formerState || partyState !== '';
  return isStale && from === (partyState || sellerStateCode) ? { from, to } : null;
}

/**
 * Moves the place of supply of a stored document to the state of its party's corrected GSTIN. Otherwise, the document
 * would be saved with the new GSTIN and the tax of the old state. The user can choose the former place again.
 */
export function usePlaceMove(
  { store, around }: OpenEditor,
  { load, revision }: Pick<EditorSession, 'load' | 'revision'>,
  records: {
    readonly invoice: Invoice | null;
    readonly party: Party | null;
    readonly storedLoading: boolean;
    readonly rules: { readonly hasReturns: boolean };
  },
): PlaceMove | null {
  const { invoice, party, storedLoading, rules } = records;
  const stays = rules.hasReturns;
  const move = useMemo(() => {
    const found = storedLoading ? null : placeMoveOf(invoice, party);
    return found && { ...found, stays };
  }, [storedLoading, invoice, party, stays]);
  const isLoaded = load === 'loaded';
  const [from, to] = move && !stays ? [move.from, move.to] : [null, null];
  // A layout effect runs before the form is painted, so the former taxes never show.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another document in the same editor has another revision
  useLayoutEffect(() => {
    const { state, baseline, saving } = store.getState();
    if (!isLoaded || saving || to === null || state.placeOfSupply !== from) return;
    const { setup } = around();
    const moved = (form: EditorState) => withPlace(form, to, setup);
    // Not a change by the user, so the form must not ask about unsaved changes.
    store.setState({ state: moved(state), baseline: baseline && moved(baseline) });
  }, [store, isLoaded, revision, from, to]);
  return move;
}

function withPlace(form: EditorState, place: string, setup: EditorSetup): EditorState {
  const { supplierState: companyState } = issuingFirm(form, setup);
  const moved = reduceEditorAll(form, [
    { type: 'set', field: 'placeOfSupply', value: place },
    { type: 'remapTax', companyState },
  ]);
  return atListPrices(moved, setup);
}
