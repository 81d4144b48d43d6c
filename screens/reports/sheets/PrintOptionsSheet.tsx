/*
 * Shows the optional parts of a printout or Excel file as chips and passes the ids of those turned
 * on to `onRun`. The same sheet serves both outputs; `excel` changes the title, the button's label
 * and its icon. The choice is kept in local state, and closing neither resets nor submits it.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { ReportPrintOption } from '@/features/reports/output/printOptions';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';

export interface PrintOptionsSheetProps {
  readonly printOptions: readonly ReportPrintOption[];
  readonly open: boolean;
  /** The options are for an Excel file, not for a printout. */
  readonly excel?: boolean;
  readonly onRun: (optionIds: readonly string[]) => void;
  readonly onClose: () => void;
}

/**
 * Chooses the optional parts of a printout or Excel file. Keep it mounted while it is closed, so that it remembers the
 * choice.
 */
export function PrintOptionsSheet({ printOptions, open, excel = false, onRun, onClose }: PrintOptionsSheetProps) {
  const t = useT();
  // Fixed options cannot be switched, so they have no chip, and their ids are not passed to
  // `onRun` either.
  const offered = printOptions.filter(({ fixed }) => !fixed);
  // The defaults are read on the first render alone. If `printOptions` changes while the sheet is
  // mounted, the choice stays as it was.
  const [chosen, setChosen] = useState(() => offered.filter(({ defaultOn }) => defaultOn).map(({ id }) => id));
  // Also runs with an empty choice, since every part offered here is optional.
  function submit() {
    onRun(chosen);
    onClose();
  }
  const footer = (
    <SideBySide>
      <Button
        icon={excel ? 'file-text' : 'printer'}
        label={t(excel ? 'report_exportGo' : 'report_print')}
        onPress={submit}
      />
    </SideBySide>
  );
  return (
    <Sheet
      open={open}
      title={t(excel ? 'report_showOptions' : 'report_printOptions')}
      footer={footer}
      onClose={onClose}
    >
      <Wrap>
        {offered.map(({ id, label }) => {
          const on = chosen.includes(id);
          // An option that is turned on goes to the end of the list, so the ids are in the order
          // of pressing. Code that receives them should not rely on the order of display.
          const toggle = () => setChosen(on ? chosen.filter((other) => other !== id) : [...chosen, id]);
          return <Chip key={id} on={on} icon={on ? 'check' : undefined} label={t(label)} onPress={toggle} />;
        })}
      </Wrap>
    </Sheet>
  );
}
