/*
 * Shows an edit button and, while it is open, the sheet that edits a list of columns. The edited
 * list passes through `write`, the save feedback and the save notice in that order, and the
 * outcome returns to the sheet.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { useSaveFeedback } from '@/core/settings/useSaveFeedback';
import type { ColumnSetting } from '@/features/printing/settings/columnSetting';
import { Button } from '@/ui/controls/Button';
import { Inset } from '../blocks/Group';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { ColumnsSheet } from './ColumnsSheet';

interface ColumnsButtonProps {
  readonly columns: readonly ColumnSetting[];
  /**
   * When this is absent, the sheet falls back to the page columns, so a receipt caller has to pass
   * its own keys.
   */
  readonly keys?: readonly ColumnSetting['key'][];
  readonly disabled: boolean;
  readonly write: (columns: readonly ColumnSetting[]) => Promise<void>;
}

/** Opens a sheet that arranges the columns of the item table, either for pages or for receipts. */
export function ColumnsButton({ disabled, write, ...sheet }: ColumnsButtonProps) {
  const withNotice = useSaveNotice();
  const save = useSaveFeedback();
  // The sheet is mounted only while this is true, so each opening copies the current `columns`
  // again and an abandoned edit is dropped.
  const [open, setOpen] = useState(false);
  return (
    <Inset>
      <Button
        variant="secondary"
        icon="edit"
        label={useT()('print_columnsEdit')}
        disabled={disabled}
        onPress={() => setOpen(true)}
      />
      {open && (
        <ColumnsSheet
          {...sheet}
          onSave={(columns) => withNotice(save(() => write(columns)))}
          onClose={() => setOpen(false)}
        />
      )}
    </Inset>
  );
}
