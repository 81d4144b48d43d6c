import { useRecordQuery } from '@/core/company/useRepoQuery';
import { PartyRepository } from '@/data/parties/partyRepository';
import { useSettled } from '../../../shared/lists/useSettled';

/** Two are enough to know that the name alone does not tell which one is meant. */
const limit = 2;

/**
 * The parties that are called like the name typed for a bill without one: what it owes, and what they have in credit, would stay
 * out of their account.
 */
export function useNamesakes(companyId: string, billingName: string) {
  const typed = billingName.trim();
  const name = useSettled(typed);
  const query = typed && typed === name ? PartyRepository.partiesQuery({ companyId, name, limit }) : null;
  return useRecordQuery(query, PartyRepository.mapParties).data;
}
