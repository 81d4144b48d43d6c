import { useCallback, useMemo, useState } from 'react';
import { useToday } from '@/core/calendar/clock';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { LoyaltyPartyRow as StoredRow } from '@/data/parties/loyaltyQueries';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { Perm } from '@/domain/company/permissions';
import { pointsText } from '@/domain/parties/loyalty';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { absAmount } from '../../shared/values/amounts';
import { balanceView } from '../balanceView';
import { usePartySettings } from '../partySettings';
import { availableByParty } from './loyaltyTxns';
import { usePointsShare } from './usePointsShare';

/** A row of the loyalty list: a party with its points as texts. */
export type LoyaltyPartyRow = ReturnType<typeof shownRow>;

const shownRow = (row: StoredRow, availableC: bigint) => ({
  id: row.id,
  name: row.name,
  phone: row.phone,
  earned: pointsText(row.earnedC),
  claimed: pointsText(row.claimedC),
  discount: absAmount(row.discountMinor),
  available: pointsText(availableC),
  availableC,
  balance: balanceView(row.balanceMinor),
});

export type LoyaltyPage = ReturnType<typeof useLoyaltyPage>;

/**
 * The Loyalty tab: the programme's totals, and the parties with entries in their points history. No points are read
 * while the programme is off.
 */
export function useLoyaltyPage() {
  const { companyId } = useCompanyData();
  const { loyaltyOn: active, read: settingsRead } = usePartySettings();
  const { can } = usePermissions();
  const today = useToday();
  const [search, setSearch] = useState('');
  const [partyId, setPartyId] = useState<string | null>(null);

  const list = useWindowedList({
    listKey: `${companyId}|${search}`,
    windowQuery: (limit, offset) => LoyaltyRepository.partiesQuery({ companyId, search, limit, offset }),
    mapWindow: LoyaltyRepository.mapPartiesWindow,
    countQuery: active ? LoyaltyRepository.partiesCountQuery({ companyId, search }) : null,
  });
  const cards = useRepoQuery(active ? LoyaltyRepository.cardsQuery(companyId) : null, LoyaltyRepository.mapCards);
  const entries = useRepoQuery(
    active ? LoyaltyRepository.companyPointRowsQuery(companyId) : null,
    LoyaltyRepository.mapRowsByParty,
  );
  // Memoized, because it goes through all entries of the company, and must not run on every keystroke or scroll.
  const { byParty, activeParties } = useMemo(() => availableByParty(entries.data, today), [entries.data, today]);

  const { rows, rowAt: storedAt } = list;
  // Rows show a placeholder until the points are loaded. Otherwise a row would show 0 points, and the user could send
  // that number to the party.
  const pointsKnown = !entries.isLoading && !entries.error;
  const rowAt = useCallback(
    (index: number): LoyaltyPartyRow | null => {
      const row = pointsKnown ? storedAt(index) : null;
      return row && shownRow(row, byParty.get(row.id) ?? 0n);
    },
    [storedAt, byParty, pointsKnown],
  );
  const close = useCallback(() => setPartyId(null), []);
  const at = rows.findIndex(({ id }) => id === partyId);
  const neighbour = (step: number) => (at < 0 ? null : (rows[at + step]?.id ?? null));
  const { error, retry } = allReads(list, cards, entries);

  return {
    ...list,
    error,
    retry,
    rowAt,
    onVisible: list.setVisibleRange,
    settingsRead,
    active,
    canSetup: can(Perm.settingsManage),
    canAdjust: active && can(Perm.loyaltyAdjust),
    ...usePointsShare(),
    cards: {
      awarded: pointsText(cards.data.awardedC),
      discount: absAmount(cards.data.discountMinor),
      activeParties,
      /** False until the totals are read. They are 0 until then. */
      known: pointsKnown && !cards.isLoading && !cards.error,
    },
    search,
    setSearch,
    transactions: {
      partyId,
      open: (id: string) => setPartyId(id),
      close,
      prev: neighbour(-1),
      next: neighbour(1),
    },
  };
}
