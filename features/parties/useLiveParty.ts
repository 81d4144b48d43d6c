import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { PartyRepository } from '@/data/parties/partyRepository';

/**
 * Watches one party with its group and balance. Inactive parties are included, deleted ones are not. Nothing is read if
 * `id` is null.
 */
export function useLiveParty(id: string | null) {
  const { companyId } = useCompanyData();
  // With an empty id, the query would have no condition for the id and return some other party.
  const query = id ? PartyRepository.partiesQuery({ companyId, id, status: 'all', limit: 1 }) : null;
  const { data, ...read } = useRecordQuery(query, PartyRepository.mapParties);
  return { ...read, party: data[0] ?? null };
}
