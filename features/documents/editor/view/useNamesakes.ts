import { useRecordQuery } from '@/core/company/useRepoQuery';
import { PartyRepository } from '@/data/parties/partyRepository';
import { usePartySettings } from '../../../parties/partySettings';
import { useSettled } from '../../../shared/lists/useSettled';

/** The number of parties to read. If two have the typed name, the name alone does not identify the party. */
const limit = 2;

/**
 * Finds parties with the name that was typed on a bill without a party, so that the user can pick the party. Otherwise,
 * the bill would be missing in the party's account.
 */
export function useNamesakes(companyId: string, billingName: string) {
  const { pickable: status } = usePartySettings();
  const typed = billingName.trim();
  const name = useSettled(typed);
  const query = typed && typed === name ? PartyRepository.partiesQuery({ companyId, name, status, limit }) : null;
  return useRecordQuery(query, PartyRepository.mapParties).data;
}
