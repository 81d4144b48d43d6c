import { type UsualRounding, usualRounding } from '@/domain/documents/usualRounding';
import { changeLines } from '../reducer/lineCases';
import { type BillPricing, listedLine } from '../reducer/linePrices';
import { withReturnShares } from '../returns/shares';
import { type IssuingFirm, taxModeOf } from '../state/editorRules';
import type { EditorState, EditorTerms } from '../state/editorState';
import type { TotalsSettings } from '../totals/computeTotals';
import type { EditorSetup } from './useEditorSetup';

/**
 * Returns the state and the GST registration of the document's firm, as stored in `terms`. If `terms` has none for this
 * firm, e.g. on a new bill, returns the current ones.
 */
export function issuingFirm(
  { firmId, terms }: Pick<EditorState, 'firmId' | 'terms'>,
  { firms, settings }: Pick<EditorSetup, 'firms' | 'settings'>,
): IssuingFirm & { readonly defaultPlace: string } {
  const firm = terms.firm?.id === firmId ? null : firms.find(({ id }) => id === firmId);
  const agreed = terms.firm?.id === firmId ? terms.firm : null;
  const supplierState = (agreed ?? firm ?? settings).stateCode;
  return {
    supplierState,
    registration: agreed?.registration ?? firm?.gstRegistration ?? settings.registration,
    defaultPlace: supplierState || settings.stateCode,
  };
}

export function billPricingOf(state: EditorState, setup: EditorSetup): BillPricing {
  const { supplyType, priceInclusive, wholesaleOn } = state;
  const mode = taxModeOf(state, issuingFirm(state, setup));
  return { mode, supplyType, priceInclusive, wholesaleOn };
}

/**
 * Recomputes each price that comes from a price list. On a return, also recomputes the share of the bill's discount,
 * points and charges. Must run after every change of the form, since these values depend on other fields, e.g. on
 * quantity, unit and tax.
 */
export function atListPrices(state: EditorState, setup: EditorSetup): EditorState {
  const bill = billPricingOf(state, setup);
  return changeLines(withReturnShares(state), (line) => listedLine(line, bill));
}

/** How a new document of this type is rounded. */
export const roundingToday = (docType: string, { settings }: Pick<EditorSetup, 'settings'>): UsualRounding =>
  usualRounding(docType, { on: settings.roundOff, mode: settings.roundOffMode, to: settings.roundOffTo });

/** The settings and terms that the totals are computed with. */
export function totalsSettingsOf(state: EditorState, setup: EditorSetup): TotalsSettings {
  const { supplierState, registration } = issuingFirm(state, setup);
  const { baseCurrency, freeQty } = setup.settings;
  const { mode, to } = state.terms.rounding ?? roundingToday(state.docType, setup);
  return { supplierState, registration, baseCurrency, freeQty, rounding: { mode, to } };
}

/**
 * The firm's state, its GST registration and the rounding rules that apply to the document now. They are stored with
 * the document, so that later changes of the settings do not affect it.
 */
export function termsInEffect(state: EditorState, setup: EditorSetup): EditorTerms {
  const { supplierState, registration, rounding } = totalsSettingsOf(state, setup);
  const firm = { id: state.firmId, stateCode: supplierState, registration };
  return { firm, rounding: rounding ?? null };
}
