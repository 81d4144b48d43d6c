import type { ReactNode } from 'react';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { useT } from '@/core/messages/useT';
import { FormSheet } from '../../shared/page/FormSheet';
import { SaveButton } from '../../shared/page/SaveButton';
import { SnackSheet } from '../blocks/SnackHost';

interface DoneSheetProps {
  readonly title: string;
  /** Gives whether it is stored. */
  readonly save: () => Promise<boolean>;
  readonly onClose: () => void;
  readonly children?: ReactNode;
}

/** Closes once its changes are stored: a write that fails loses none of them. */
export function DoneSheet({ save, ...sheet }: DoneSheetProps) {
  const { busy, run } = useOneAtATime();
  async function done() {
    if (await run(save)) sheet.onClose();
  }
  return (
    <FormSheet
      as={SnackSheet}
      open
      busy={busy}
      onSave={() => void done()}
      footer={<SaveButton label={useT()('print_done')} onPress={() => void done()} />}
      {...sheet}
    />
  );
}
