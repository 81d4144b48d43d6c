import { registrationAsBilled } from '@/domain/gst/taxedBefore';
import type { StoredDocument } from '../loading/storedDocument';
import { changeLines } from '../reducer/lineCases';
import { type BillPricing, listedLine } from '../reducer/linePrices';
import { type IssuingFirm, taxModeOf } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { withReturnShares } from '../state/returning';
import type { TotalsSettings } from '../totals/computeTotals';
import type { EditorSetup } from './useEditorSetup';

/** A stored document keeps the state that was written on it, and its scheme, for as long as it stays with its firm. */
export function issuingFirm(
  firmId: string,
  stored: StoredDocument | null,
  { firms, settings }: EditorSetup,
): IssuingFirm & { readonly defaultPlace: string } {
  const firm = firms.find(({ id }) => id === firmId);
  const own = stored?.firmId === firmId ? stored : null;
  const registration = firm?.gstRegistration ?? settings.registration;
  const supplierState = own ? own.sellerState : (firm?.stateCode ?? settings.stateCode);
  return {
    supplierState,
    registration: own ? registrationAsBilled(registration, own) : registration,
    defaultPlace: supplierState || settings.stateCode,
  };
}

/** What the prices of a document's lines depend on. */
export function billPricingOf(state: EditorState, stored: StoredDocument | null, setup: EditorSetup): BillPricing {
  const { supplyType, priceInclusive, wholesaleOn } = state;
  const mode = taxModeOf(state, issuingFirm(state.firmId, stored, setup));
  return { mode, supplyType, priceInclusive, wholesaleOn };
}

/**
 * Belongs after every change: a price that nobody typed follows quantity, unit, tax, party, firm and price mode, and what a
 * return takes of its bill's discount, points and charges follows its goods.
 */
export function atListPrices(state: EditorState, stored: StoredDocument | null, setup: EditorSetup): EditorState {
  const bill = billPricingOf(state, stored, setup);
  return changeLines(withReturnShares(state), (line) => listedLine(line, bill));
}

export function totalsSettingsOf(
  { supplierState, registration }: IssuingFirm,
  { settings }: EditorSetup,
): TotalsSettings {
  const { baseCurrency, freeQty, roundOffMode, roundOffTo } = settings;
  return { supplierState, registration, baseCurrency, freeQty, roundOffMode, roundOffTo };
}

/** Such a document takes a number of its new firm. */
export const movesFirm = (firmId: string, stored: StoredDocument | null): boolean =>
  stored !== null && firmId !== '' && firmId !== stored.firmId;
