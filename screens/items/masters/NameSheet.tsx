import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { SaveRefusal } from '@/features/shared/editing/saveResult';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';

export interface NameSheetProps {
  readonly open: boolean;
  readonly title: string;
  readonly label: string;
  readonly help: string;
  readonly initial: string;
  readonly onClose: () => void;
  /** Gives what is wrong with the name, or null once it is stored. */
  readonly submit: (name: string) => Promise<SaveRefusal | null>;
}

function NameSheetOpen({ title, label, help, initial, onClose, submit }: Omit<NameSheetProps, 'open'>) {
  const t = useT();
  const [name, setName] = useState(initial);
  const [error, setError] = useState<SaveRefusal | null>(null);
  const { busy, run } = useAction(async () => setError(await submit(name)));
  const save = () => void run();
  const footer = (
    <SideBySide>
      <Button variant="success" icon="check" label={t('save')} busy={busy} onPress={save} />
    </SideBySide>
  );
  return (
    <Sheet open title={title} onClose={onClose} footer={footer} busy={busy} snackbar>
      <FieldWithHelp
        label={label}
        help={help}
        required
        error={error ? t(error.message, error.values ?? {}) : undefined}
      >
        <Input
          autoFocus
          submitBehavior="submit"
          blurOnSubmit={false}
          invalid={error !== null}
          value={name}
          onChangeText={setName}
          onSubmitEditing={save}
        />
      </FieldWithHelp>
    </Sheet>
  );
}

/** Asks for one name. Each opening starts afresh. */
export function NameSheet({ open, ...sheet }: NameSheetProps) {
  return open ? <NameSheetOpen {...sheet} /> : null;
}
