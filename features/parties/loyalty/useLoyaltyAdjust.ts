import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import type { PlainMessageId } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { wholeMinor } from '@/domain/money/wholeMinor';
import { Loyalty, parsePoints, pointsText } from '@/domain/parties/loyalty';
import { isRealDay } from '@/domain/shared/dateShape';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { type FieldErrors, useForm } from '../../shared/editing/useForm';
import { failedWrite } from '../failedWrite';
import { usePartySettings } from '../partySettings';
import { loyaltyRules } from './loyaltyRules';
import { useAvailablePoints } from './useAvailablePoints';

export interface LoyaltyAdjustValues {
  readonly direction: 'add' | 'reduce';
  readonly date: string;
  readonly points: string;
  readonly note: string;
}

export interface NamedParty {
  readonly id: string;
  readonly name: string;
}

/** What the form adds, below 0 what it takes away; 0 for a text that is no points, or too many to store. */
function changeOf({ direction, points }: LoyaltyAdjustValues): bigint {
  const pointsC = wholeMinor(parsePoints(points) ?? 0n) ?? 0n;
  return direction === 'reduce' ? -pointsC : pointsC;
}

function check(values: LoyaltyAdjustValues): FieldErrors<LoyaltyAdjustValues> {
  return {
    ...(!isRealDay(values.date) && { date: 'sales_err_dateInvalid' }),
    ...(changeOf(values) === 0n && { points: values.points.trim() ? 'loyalty_err_points' : 'parties_pointsRequired' }),
    ...(values.note.trim() === '' && { note: 'parties_noteRequired' }),
  };
}

export type LoyaltyAdjust = ReturnType<typeof useLoyaltyAdjust>;

/** Adds points to a party or takes them away, with a reason. More may be taken than it has. */
export function useLoyaltyAdjust() {
  const { orgId, companyId, repos } = useCompanyData();
  const { settings, loyaltyOn } = usePartySettings();
  const canAdjust = useCan(Perm.loyaltyAdjust) && loyaltyOn;
  const [party, setParty] = useState<NamedParty | null>(null);
  const [failed, setFailed] = useState<PlainMessageId | null>(null);
  const [refusals, setRefusals] = useState(0);
  const points = useAvailablePoints(party?.id ?? null);
  const blank: LoyaltyAdjustValues = { direction: 'add', date: points.today, points: '', note: '' };
  const typed = useForm({ id: '', loaded: blank, blank, check });
  const { form } = typed;

  const { run, busy } = useAction(async (): Promise<ActionResult> => {
    setFailed(null);
    if (typed.attempt()) {
      setRefusals((count) => count + 1);
      return { ok: false };
    }
    if (!party || !canAdjust) return { ok: false, message: 'rejectionReason_permission_denied' };
    try {
      const { date, note } = form;
      const expiresOn = Loyalty.expiresOn(loyaltyRules(settings), date);
      await repos.loyalty.adjust({
        orgId,
        companyId,
        partyId: party.id,
        pointsC: changeOf(form),
        date,
        expiresOn,
        note,
      });
    } catch (error) {
      setFailed(failedWrite('adjust points', error).message);
      return { ok: false };
    }
    setParty(null);
    return { ok: true, message: 'loyalty_adjustSaved' };
  });

  return {
    canAdjust,
    open: party !== null,
    partyName: party?.name ?? '',
    /** Of the party's points: `current` and `updated` are its own only once they are read. */
    read: points,
    current: pointsText(points.availableC),
    updated: pointsText(points.availableC + changeOf(form)),
    values: form,
    set: typed.set,
    error: (field: keyof LoyaltyAdjustValues) => typed.errorOf(field) ?? null,
    failed,
    busy,
    refusals,
    openFor({ id, name }: NamedParty) {
      setParty({ id, name });
      typed.reset(blank);
      setFailed(null);
    },
    close: () => setParty(null),
    /** True when the adjustment was written. */
    submit: async (): Promise<boolean> => (await run())?.ok ?? false,
  };
}
