import { type PlainMessageId, useT } from '@/core/messages/useT';
import { OneNameSheet } from '../../shared/fields/OneNameSheet';

interface GroupNameSheetProps {
  readonly open: boolean;
  readonly isNew: boolean;
  readonly name: string;
  readonly setName: (name: string) => void;
  readonly error?: PlainMessageId | null;
  readonly busy: boolean;
  readonly save: () => unknown;
  readonly close: () => void;
}

export function GroupNameSheet({ open, isNew, name, setName, error, busy, save, close }: GroupNameSheetProps) {
  const t = useT();
  return (
    <OneNameSheet
      open={open}
      title={t(isNew ? 'parties_newGroup' : 'parties_renameGroup')}
      label={t('parties_groupName')}
      help={t('helpParty_group')}
      placeholder={t('parties_groupNamePlaceholder')}
      name={name}
      error={error ? t(error) : undefined}
      busy={busy}
      onChange={setName}
      onSave={save}
      onClose={close}
    />
  );
}
