import { useCompanyData } from '@/core/company/companyContext';
import { PartyRepository } from '@/data/parties/partyRepository';
import { usePartySettings } from '../../parties/partySettings';
import { PICK_ROWS, usePickSearch } from '../lists/usePickSearch';

/** The parties that can be chosen for a bill or payment. If `typed` is null, nothing is loaded. */
export function usePartySearch(typed: string | null, prefer: 'supplier' | null) {
  const { companyId } = useCompanyData();
  const { pickable: status } = usePartySettings();
  return usePickSearch(
    typed,
    (search) => PartyRepository.partiesQuery({ companyId, search, prefer, status, sort: 'name', limit: PICK_ROWS }),
    PartyRepository.mapParties,
  );
}
