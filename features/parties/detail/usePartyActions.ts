import { useT } from '@/core/messages/useT';
import { snackbar } from '@/ui/sheets/snackbar';
import { afterCommit } from '../../shared/editing/afterCommit';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { usePartyDetail } from './usePartyDetail';

export type PartyActions = ReturnType<typeof usePartyActions>;

/** The actions on a party's page, with a snackbar for their results. */
export function usePartyActions(partyId: string | null, { onDeleted }: { readonly onDeleted?: () => void } = {}) {
  const t = useT();
  const d = usePartyDetail(partyId);
  const values = { name: d.party?.name ?? '' };

  const setActive = useAction(async (active: boolean): Promise<ActionResult> => {
    if (!(await d.setActive(active))) return { ok: false, message: 'err_unknown' };
    return { ok: true, message: active ? 'parties_activated' : 'parties_deactivated', values };
  });

  const markInactive = useAction(async () => void (await d.setActive(false)));

  const remove = useAction(async (): Promise<ActionResult> => {
    const result = await d.remove();
    if (result.ok) {
      await afterCommit({ leave: () => onDeleted?.() });
      return { ok: true, message: 'parties_deleted', values };
    }
    if (result.message === 'err_unknown' || !d.showStatus || !d.party?.isActive) return result;
    const action = {
      label: t('parties_markInactive'),
      icon: 'archive',
      onPress: () => void markInactive.run(),
    } as const;
    snackbar.show(t(result.message), { tone: 'danger', action });
    return { ok: false };
  });

  return { d, setActive: setActive.run, remove: remove.run };
}
