import { useMemo, useState } from 'react';
import { useToday } from '@/core/calendar/clock';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { pointsText } from '@/domain/parties/loyalty';
import { absAmount } from '../../shared/values/amounts';
import { balanceView } from '../balanceView';
import { useLiveParty } from '../useLiveParty';
import { type LoyaltyTxnRow, matchesLoyaltyTxn, partyLoyaltyTxns } from './loyaltyTxns';
import { usePointsShare } from './usePointsShare';

export type LoyaltyTxnView = ReturnType<typeof withTexts>;

const textIfAny = (pointsC: bigint | null) => (pointsC ? pointsText(pointsC) : '');

const withTexts = (row: LoyaltyTxnRow) => ({
  ...row,
  total: row.totalMinor === null ? null : absAmount(row.totalMinor),
  earned: textIfAny(row.earnedC),
  redeemed: textIfAny(row.redeemedC),
  adjust: textIfAny(row.adjustC),
});

export type LoyaltyParty = ReturnType<typeof useLoyaltyParty>;

/** The points history of one party. Nothing is read if `partyId` is null. */
export function useLoyaltyParty(partyId: string | null) {
  const t = useT();
  const today = useToday();
  const [search, setSearch] = useState('');
  const { canShare, share } = usePointsShare();
  const { party: stored, ...partyRead } = useLiveParty(partyId);
  const { data: entries, ...entriesRead } = useRecordQuery(
    partyId ? LoyaltyRepository.partyTransactionsQuery(partyId) : null,
    LoyaltyRepository.mapTransactions,
  );
  const all = useMemo(() => partyLoyaltyTxns(entries, today).map(withTexts), [entries, today]);
  const availableC = useMemo(() => LoyaltyRepository.availableOn(entries, today), [entries, today]);
  const available = pointsText(availableC);

  const read = allReads(partyRead, entriesRead);
  // The party is null until its points are loaded as well. Otherwise the user could send it a message about 0 points.
  const loadedParty = read.isLoading || read.error ? null : stored;
  const party = loadedParty && {
    id: loadedParty.id,
    name: loadedParty.name,
    phone: loadedParty.phone,
    email: loadedParty.email,
    gstin: loadedParty.gstin ?? '',
    balance: balanceView(loadedParty.balanceMinor),
  };
  return {
    ...read,
    party,
    available,
    availableC,
    search,
    setSearch,
    rows: all.filter((row) => matchesLoyaltyTxn(row, t(row.typeLabel), search)),
    canShare,
    share: async () => party && share({ ...party, available }),
  };
}
