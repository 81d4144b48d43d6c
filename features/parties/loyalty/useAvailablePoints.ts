import { useMemo, useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';

/** The hundredths of a point that one party can use today. Null asks nothing. */
export function useAvailablePoints(partyId: string | null) {
  const [today] = useState(() => todayIso());
  const query = partyId ? LoyaltyRepository.balanceQuery(partyId) : null;
  const { data, ...read } = useRecordQuery(query, LoyaltyRepository.mapPointRows);
  const availableC = useMemo(() => LoyaltyRepository.availableOn(data, today), [data, today]);
  return { ...read, today, availableC };
}
