import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { wholeMinor } from '@/domain/money/wholeMinor';
import { Loyalty, parsePoints, pointsText } from '@/domain/parties/loyalty';
import { isRealDay } from '@/domain/shared/dateShape';
import { notPermitted, type SaveRefusal, type SaveResult, silentRefusal } from '../../shared/editing/saveResult';
import { showResult } from '../../shared/editing/useAction';
import { type FieldErrors, useForm } from '../../shared/editing/useForm';
import { useSave } from '../../shared/editing/useSave';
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

/**
 * The change in hundredths of a point, negative for a reduction. 0 if the text is no valid number, or too large to
 * store.
 */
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

/** The sheet that adds or removes points of a party, with a reason. It can remove more points than the party has. */
export function useLoyaltyAdjust() {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const { settings, loyaltyOn } = usePartySettings();
  const canAdjust = useCan(Perm.loyaltyAdjust) && loyaltyOn;
  const [party, setParty] = useState<NamedParty | null>(null);
  const [failed, setFailed] = useState<PlainMessageId | null>(null);
  const points = useAvailablePoints(party?.id ?? null);
  const blank: LoyaltyAdjustValues = { direction: 'add', date: points.today, points: '', note: '' };
  const adjustForm = useForm({ id: '', loaded: blank, blank, check });
  const { form } = adjustForm;

  const saving = useSave(null);

  async function write(id: string | null): Promise<SaveResult> {
    // The adjustment is already saved, but the button can still be pressed while the sheet closes.
    if (id !== null) return silentRefusal;
    setFailed(null);
    const firstError = adjustForm.attempt();
    if (firstError) return { ok: false, message: firstError, silent: true };
    if (!party || !canAdjust) return notPermitted;
    const { date, note } = form;
    const expiresOn = Loyalty.expiresOn(loyaltyRules(settings), date);
    const change = { partyId: party.id, pointsC: changeOf(form), date, expiresOn, note };
    return { ok: true, id: await repos.loyalty.adjust({ orgId, companyId, ...change }) };
  }

  function failure(error: unknown): SaveRefusal {
    const refused = failedWrite('adjust points', error);
    setFailed(refused.message);
    return { ...refused, silent: true };
  }

  return {
    canAdjust,
    open: party !== null,
    partyName: party?.name ?? '',
    /** Loading state and error of the party's points. `current` and `updated` are wrong until they are loaded. */
    read: points,
    current: pointsText(points.availableC),
    updated: pointsText(points.availableC + changeOf(form)),
    values: form,
    set: adjustForm.set,
    error: (field: keyof LoyaltyAdjustValues) => adjustForm.errorOf(field) ?? null,
    failed,
    busy: saving.busy,
    refusals: saving.refusals,
    openFor({ id, name }: NamedParty) {
      saving.startAnother();
      setParty({ id, name });
      adjustForm.reset(blank);
      setFailed(null);
    },
    close: () => setParty(null),
    /** Returns true if the adjustment was saved. */
    async submit(): Promise<boolean> {
      const result = await saving.run({ write, after: () => setParty(null), failed: failure });
      showResult(t, result.ok ? { ok: true, message: 'loyalty_adjustSaved' } : result);
      return result.ok;
    },
  };
}
