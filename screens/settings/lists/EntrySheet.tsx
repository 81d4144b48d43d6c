import type { ReactNode } from 'react';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { FormSheet } from '../../shared/page/FormSheet';
import { SaveButton } from '../../shared/page/SaveButton';
import { useListEnding } from './useListEnding';

interface EntrySheetProps {
  readonly title: string;
  readonly canSave?: boolean;
  readonly save: () => Parameters<ReturnType<typeof useListEnding>>[0];
  readonly onClose: () => void;
  readonly children?: ReactNode;
}

/** The form of one entry of a list. It saves once and closes, or stays open and tells why. */
export function EntrySheet({ title, canSave = true, save, onClose, children }: EntrySheetProps) {
  const ending = useListEnding();
  const { busy, run } = useOneAtATime();
  const submit = () => void run(() => ending(save(), onClose));
  const footer = <SaveButton busy={busy} disabled={!canSave} onPress={submit} />;
  return (
    <FormSheet
      open
      snackbar
      title={title}
      busy={busy}
      footer={footer}
      onSave={canSave ? submit : undefined}
      onClose={onClose}
    >
      {children}
    </FormSheet>
  );
}
