import type { PartyRate, RateSide } from '@/data/parties/partyRateRepository';
import { Perm } from '@/domain/company/permissions';
import type { MasterPrice } from '@/domain/items/priceOnBill';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorState } from '../state/editorState';

/** The party's last price of each item, by the item's id. Null for an item without such a price. */
export type PartyRates = Readonly<Record<string, MasterPrice | null>>;

type Deal = Pick<EditorState, 'docType' | 'partyId' | 'refInvoiceId'>;

/**
 * Returns whether the party's sale prices or its purchase prices apply to the document. Returns null if the document
 * uses no prices of the party.
 */
export function rateSideOf({ docType, partyId, refInvoiceId }: Deal, { settings, can }: EditorSetup): RateSide | null {
  // Returned goods have the prices of their bill.
  if (!settings.partyWiseRate || !partyId || refInvoiceId || docType === 'expense') return null;
  if (!pricedAtCost(docType)) return 'sale';
  // A supplier's prices are costs, which not every user may see.
  return can(Perm.costView) ? 'purchase' : null;
}

export const ratedPrice = (rate: PartyRate | undefined): MasterPrice | null =>
  rate ? { price: rate.price.toFixed(), inclusive: rate.inclusive } : null;

/** Reads the last prices of these items for the document's party. Prices that cannot be read count as missing. */
export async function partyRatesOf(deal: Deal, itemIds: readonly string[], setup: EditorSetup): Promise<PartyRates> {
  const side = rateSideOf(deal, setup);
  if (!side || itemIds.length === 0) return {};
  const { repos, companyId } = setup.company;
  const rates = await repos.partyRates.ratesOf(companyId, `${deal.partyId}`, side).catch(() => null);
  return Object.fromEntries(itemIds.map((id) => [id, ratedPrice(rates?.get(id))]));
}
