import { useCallback } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import type { Party } from '@/data/parties/partyList';
import { PartyRepository } from '@/data/parties/partyRepository';
import { readQuery } from '@/data/store/readQuery';

/** A party as the lists have it, that a bill or a payment is made out to. */
export type PickedParty = Party;

/** Reads one party, such as one that was added a moment ago. */
export function useReadParty(): (id: string) => Promise<PickedParty | null> {
  const { db } = useCompanyData();
  return useCallback((id) => readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull), [db]);
}
