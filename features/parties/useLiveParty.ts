import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { PartyRepository } from '@/data/parties/partyRepository';

/** One party with its group and balance, active or not. A deleted one is not found, and null asks nothing. */
export function useLiveParty(id: string | null) {
  const { companyId } = useCompanyData();
  // An empty id would be no condition at all, and find whoever comes first.
  const query = id ? PartyRepository.partiesQuery({ companyId, id, status: 'all', limit: 1 }) : null;
  const { data, ...read } = useRecordQuery(query, PartyRepository.mapParties);
  return { ...read, party: data[0] ?? null };
}
