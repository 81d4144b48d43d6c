import { useCompanyData } from '@/core/company/companyContext';
import { PartyRepository } from '@/data/parties/partyRepository';
import { PICK_ROWS, usePickSearch } from '../lists/usePickSearch';

/** The active parties that can be chosen for a bill or payment. If `typed` is null, nothing is loaded. */
export function usePartySearch(typed: string | null, prefer: 'supplier' | null) {
  const { companyId } = useCompanyData();
  return usePickSearch(
    typed,
    (search) =>
      PartyRepository.partiesQuery({ companyId, search, prefer, status: 'active', sort: 'name', limit: PICK_ROWS }),
    PartyRepository.mapParties,
  );
}
