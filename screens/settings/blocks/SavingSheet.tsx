import type { ReactNode } from 'react';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { useT } from '@/core/messages/useT';
import { FormSheet } from '../../shared/page/FormSheet';
import { SaveButton } from '../../shared/page/SaveButton';
import { SnackSheet } from './SnackHost';

interface SavingSheetProps {
  readonly title: string;
  readonly label?: 'save' | 'print_done';
  readonly canSave?: boolean;
  /** Returns whether the form was saved. If not, the function itself shows the reason. */
  readonly save: () => Promise<boolean>;
  readonly onClose: () => void;
  readonly children?: ReactNode;
}

/**
 * A form with a Save button. It closes after a successful save. Otherwise it stays open with everything that was typed.
 */
export function SavingSheet({ label = 'save', canSave = true, save, ...sheet }: SavingSheetProps) {
  const t = useT();
  const { busy, run } = useOneAtATime();
  async function submit() {
    if (await run(save)) sheet.onClose();
  }
  const press = () => void submit();
  return (
    <FormSheet
      as={SnackSheet}
      open
      snackbar
      busy={busy}
      footer={<SaveButton label={t(label)} busy={busy} disabled={!canSave} onPress={press} />}
      onSave={canSave ? press : undefined}
      {...sheet}
    />
  );
}
