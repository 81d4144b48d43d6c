import { type PlainMessageId, useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';

export interface GroupNameSheetProps {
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
  const title = t(isNew ? 'parties_newGroup' : 'parties_renameGroup');
  const footer = (
    <SideBySide>
      <Button variant="success" icon="check" label={t('save')} busy={busy} onPress={() => save()} />
    </SideBySide>
  );
  return (
    <Sheet open={open} title={title} onClose={close} footer={footer} busy={busy} snackbar>
      <FieldWithHelp
        label={t('parties_groupName')}
        help={t('helpParty_group')}
        error={error ? t(error) : undefined}
        required
      >
        <Input
          autoFocus
          value={name}
          placeholder={t('parties_groupNamePlaceholder')}
          invalid={Boolean(error)}
          onChangeText={setName}
          onSubmitEditing={() => save()}
        />
      </FieldWithHelp>
    </Sheet>
  );
}
