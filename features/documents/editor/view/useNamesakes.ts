import { useRecordQuery } from '@/core/company/useRepoQuery';
import { PartyRepository } from '@/data/parties/partyRepository';
import { useSettled } from '../../../shared/lists/useSettled';

/** The number of parties to read. If two have the typed name, the name alone does not identify the party. */
const limit = 2;

/** Finds the parties whose name was typed on a bill without a party: their accounts would not show the bill. */
export function useNamesakes(companyId: string, billingName: string) {
  const typed = billingName.trim();
  const name = useSettled(typed);
  const query = typed && typed === name ? PartyRepository.partiesQuery({ companyId, name, limit }) : null;
  return useRecordQuery(query, PartyRepository.mapParties).data;
}
