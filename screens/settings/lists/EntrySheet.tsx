import type { ReactNode } from 'react';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { Sheet } from '@/ui/sheets/Sheet';
import { SaveButton } from '../blocks/SaveButton';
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
  const footer = <SaveButton busy={busy} disabled={!canSave} onPress={() => void run(() => ending(save(), onClose))} />;
  return (
    <Sheet open snackbar title={title} busy={busy} footer={footer} onClose={onClose}>
      {children}
    </Sheet>
  );
}
