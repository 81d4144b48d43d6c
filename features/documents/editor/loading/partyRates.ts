import { Perm } from '@/domain/company/permissions';
import type { MasterPrice } from '@/domain/items/priceOnBill';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorState } from '../state/editorState';

/** By item; null for one that the party has no rate for. */
export type PartyRates = Readonly<Record<string, MasterPrice | null>>;

/** What the document's party paid or asked for these items last time. Rates that cannot be read are none. */
export async function partyRatesOf(
  { docType, partyId }: Pick<EditorState, 'docType' | 'partyId'>,
  itemIds: readonly string[],
  { settings, company, can }: EditorSetup,
): Promise<PartyRates> {
  const bought = pricedAtCost(docType);
  // A supplier's rate is a cost.
  const known = settings.partyWiseRate && partyId && docType !== 'expense' && (!bought || can(Perm.costView));
  if (!known || itemIds.length === 0) return {};
  const side = bought ? 'purchase' : 'sale';
  const rates = await company.repos.partyRates.ratesOf(company.companyId, partyId, side).catch(() => null);
  return Object.fromEntries(
    itemIds.map((id) => {
      const rate = rates?.get(id);
      return [id, rate ? { price: rate.price.toFixed(), inclusive: rate.inclusive } : null];
    }),
  );
}
