import { useCallback } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import type { Party } from '@/data/parties/partyList';
import { PartyRepository } from '@/data/parties/partyRepository';
import { readQuery } from '@/data/store/readQuery';

/** A party that was chosen for a bill or payment. */
export type PickedParty = Party;

/** Returns a function that loads one party, e.g. one that was just added. */
export function useReadParty(): (id: string) => Promise<PickedParty | null> {
  const { db } = useCompanyData();
  return useCallback((id) => readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull), [db]);
}
