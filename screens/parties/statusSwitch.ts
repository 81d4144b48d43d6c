import type { T } from '@/core/messages/useT';
import type { PartyActions } from '@/features/parties/detail/usePartyActions';

/** The button that marks a party as inactive or active. Null if the user can't change that. */
export function statusSwitch({ d: { party, canEdit, showStatus }, setActive }: PartyActions, t: T) {
  if (!party || !canEdit || !showStatus) return null;
  return {
    label: t(party.isActive ? 'parties_markInactive' : 'parties_markActive'),
    icon: party.isActive ? 'archive' : 'restore',
    onPress: () => void setActive(!party.isActive),
  } as const;
}
