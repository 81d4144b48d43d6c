import { useT } from '@/core/messages/useT';
import { usePartyActions } from '@/features/parties/detail/usePartyActions';
import { ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet, type SheetAction } from '@/ui/sheets/ActionSheet';
import { statusSwitch } from '../statusSwitch';

interface PartyActionsSheetProps {
  /** Null keeps the sheet closed. */
  readonly id: string | null;
  readonly onClose: () => void;
  readonly onEdit: (id: string) => void;
}

/** The menu of a row in the list of parties. */
export function PartyActionsSheet({ id, onClose, onEdit }: PartyActionsSheetProps) {
  const t = useT();
  const actions = usePartyActions(id);
  const { party, canEdit, error, retry } = actions.d;
  const offered: (SheetAction | null)[] =
    party && canEdit
      ? [
          { label: t('sc_edit'), icon: 'edit', onPress: () => onEdit(party.id) },
          statusSwitch(actions, t),
          { label: t('parties_delete'), icon: 'trash', danger: true, onPress: () => void actions.remove() },
        ]
      : [];
  const isUnreadable = !party && Boolean(error);
  return (
    <ActionSheet
      open={party !== null || isUnreadable}
      title={party?.name ?? t('parties')}
      actions={offered}
      onClose={onClose}
    >
      {isUnreadable && <ReadFailed error={error} retry={retry} />}
    </ActionSheet>
  );
}
