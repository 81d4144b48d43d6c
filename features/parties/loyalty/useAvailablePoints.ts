import { useMemo } from 'react';
import { useToday } from '@/core/calendar/clock';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';

/** The points that a party can use today, in hundredths. Nothing is read if `partyId` is null. */
export function useAvailablePoints(partyId: string | null) {
  const today = useToday();
  const query = partyId ? LoyaltyRepository.balanceQuery(partyId) : null;
  const { data, ...read } = useRecordQuery(query, LoyaltyRepository.mapPointRows);
  const availableC = useMemo(() => LoyaltyRepository.availableOn(data, today), [data, today]);
  return { ...read, today, availableC };
}
