import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { PartyInUseError, PartyRepository } from '@/data/parties/partyRepository';
import { Perm } from '@/domain/company/permissions';
import { pointsText } from '@/domain/parties/loyalty';
import { useFilledCustomFields } from '../../shared/customFields/useCustomFields';
import { failedWrite } from '../failedWrite';
import { useAvailablePoints } from '../loyalty/useAvailablePoints';
import { useLoyaltyAdjust } from '../loyalty/useLoyaltyAdjust';
import { usePartySettings } from '../partySettings';
import { useLiveParty } from '../useLiveParty';
import { openingView, partyFacts } from './partyFacts';

const RECENT_ENTRIES = 10;

const inUseMessages = { balance: 'parties_deleteHasBalance', documents: 'parties_deleteHasDocuments' } as const;

export type PartyDetailView = ReturnType<typeof usePartyDetail>;

/**
 * The data and actions of a party's page or menu. An action keeps its party, so it still works after the menu has
 * closed and `partyId` is null.
 */
export function usePartyDetail(partyId: string | null) {
  const { companyId, repos } = useCompanyData();
  const t = useT();
  const settings = usePartySettings();
  const canEdit = useCan(Perm.partiesWrite);
  const { party, ...partyRead } = useLiveParty(partyId);
  const opening = useRecordQuery(
    partyId ? PartyRepository.openingLinesQuery(partyId) : null,
    PartyRepository.mapOpening,
  );
  const withPoints = settings.loyaltyOn ? partyId : null;
  const points = useAvailablePoints(withPoints);
  const history = useRecordQuery(
    withPoints ? LoyaltyRepository.recentQuery({ companyId, partyId, limit: RECENT_ENTRIES }) : null,
    LoyaltyRepository.mapEntries,
  );
  const custom = useFilledCustomFields('party', partyId);
  const adjust = useLoyaltyAdjust();
  // The page appears only when the party, its opening balance and its points are read. Otherwise it would show "No
  // opening balance" or 0 points for a moment.
  const read = allReads(partyRead, opening, points, history);

  return {
    party,
    ...read,
    notFound: partyId !== null && !partyRead.isLoading && !partyRead.error && !party,
    ...partyFacts(party, settings, t),
    opening: openingView(opening.data),
    showStatus: settings.status,
    customFields: custom.fields,
    loyalty: settings.loyaltyOn ? { points: pointsText(points.availableC), history: history.data } : null,
    canEdit,
    canAdjust: adjust.canAdjust,
    adjust: { ...adjust, openFor: () => void (party && adjust.openFor(party)) },
    /** Returns false if nothing was written. */
    async setActive(active: boolean): Promise<boolean> {
      if (!party || !canEdit) return false;
      await repos.parties.setActive(party.id, active);
      return true;
    },
    async remove() {
      if (!party || !canEdit) return { ok: false, message: 'err_unknown' } as const;
      try {
        await repos.parties.delete(party.id);
        return { ok: true } as const;
      } catch (error) {
        if (error instanceof PartyInUseError) return { ok: false, message: inUseMessages[error.reason] } as const;
        return failedWrite('delete party', error);
      }
    },
  };
}
