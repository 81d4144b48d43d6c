import { useRecordQuery } from '@/core/company/useRepoQuery';
import { PartyRepository } from '@/data/parties/partyRepository';
import { useSettled } from '../../../shared/lists/useSettled';

/** Two are enough to know that the name alone does not identify the party. */
const limit = 2;

/**
 * The parties with the name that was typed on a bill without a party. If one of them is meant, it should be picked:
 * otherwise the bill is missing in its account, and cannot use its advance.
 */
export function useNamesakes(companyId: string, billingName: string) {
  const typed = billingName.trim();
  const name = useSettled(typed);
  const query = typed && typed === name ? PartyRepository.partiesQuery({ companyId, name, limit }) : null;
  return useRecordQuery(query, PartyRepository.mapParties).data;
}
