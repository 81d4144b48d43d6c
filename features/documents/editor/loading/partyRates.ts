import type { PartyRate, RateSide } from '@/data/parties/partyRateRepository';
import { Perm } from '@/domain/company/permissions';
import type { MasterPrice } from '@/domain/items/priceOnBill';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorState } from '../state/editorState';

/** By item; null for one that the party has no rate for. */
export type PartyRates = Readonly<Record<string, MasterPrice | null>>;

type Deal = Pick<EditorState, 'docType' | 'partyId' | 'refInvoiceId'>;

/** Which of the party's rates hold on the document; null for none. */
export function rateSideOf({ docType, partyId, refInvoiceId }: Deal, { settings, can }: EditorSetup): RateSide | null {
  // What is returned has the prices of its bill.
  if (!settings.partyWiseRate || !partyId || refInvoiceId || docType === 'expense') return null;
  if (!pricedAtCost(docType)) return 'sale';
  // A supplier's rate is a cost.
  return can(Perm.costView) ? 'purchase' : null;
}

export const ratedPrice = (rate: PartyRate | undefined): MasterPrice | null =>
  rate ? { price: rate.price.toFixed(), inclusive: rate.inclusive } : null;

/** What the document's party paid or asked for these items last time. Rates that cannot be read are none. */
export async function partyRatesOf(deal: Deal, itemIds: readonly string[], setup: EditorSetup): Promise<PartyRates> {
  const side = rateSideOf(deal, setup);
  if (!side || itemIds.length === 0) return {};
  const { repos, companyId } = setup.company;
  const rates = await repos.partyRates.ratesOf(companyId, `${deal.partyId}`, side).catch(() => null);
  return Object.fromEntries(itemIds.map((id) => [id, ratedPrice(rates?.get(id))]));
}
