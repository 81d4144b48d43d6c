/*
 * Lets the user tick the columns for an Excel export and then hands their ids to `onRun`. The
 * choice is a local draft that starts from the report's `chosenColumns`. Cancelling closes the
 * sheet without calling `onRun`.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { catalogueLabel } from '@/features/reports/model/reportDefs';
import { Button } from '@/ui/controls/Button';
import { MultiOptionSheet } from '@/ui/sheets/MultiOptionSheet';
import { themed, useStyles } from '@/ui/theme/useStyles';
import type { ReportSheetProps } from './PeriodSheet';

interface ExportSheetProps extends ReportSheetProps {
  readonly onRun: (columnIds: readonly string[]) => void;
}

const exportStyles = themed(() => ({ cancel: { flex: 1 }, go: { flex: 2 } }));

/**
 * Chooses the columns of an Excel file. Starts with the columns of this report's last export, or else with all columns.
 */
export function ExportSheet({ report, onRun, onClose }: ExportSheetProps) {
  const styles = useStyles(exportStyles);
  const t = useT();
  // Read once, when the sheet mounts. Later changes to `report.chosenColumns` do not alter an open
  // sheet.
  const [chosen, setChosen] = useState(report.chosenColumns);
  const options = report.exportColumns.map(({ id, label }) => ({ value: id, label: t(catalogueLabel(label)) }));
  // Rebuilds the choice from the full list instead of appending, so the ids keep the order of the
  // columns. With a, b and c on offer and a and c chosen, turning on b gives a, b, c. An id that
  // is not on offer is dropped.
  const toggle = (toggled: string, on: boolean) =>
    setChosen(options.map(({ value }) => value).filter((id) => (id === toggled ? on : chosen.includes(id))));
  // The button is disabled while nothing is chosen, so `onRun` gets at least one column from here.
  function submit() {
    onRun(chosen);
    onClose();
  }
  const footer = (
    <>
      <Button variant="secondary" label={t('cancel')} style={styles.cancel} onPress={onClose} />
      <Button
        icon="file-text"
        label={t('report_exportGo')}
        disabled={chosen.length === 0}
        style={styles.go}
        onPress={submit}
      />
    </>
  );
  return (
    <MultiOptionSheet
      open
      title={t('report_exportTitle')}
      intro={t('report_exportBody')}
      options={options}
      values={chosen}
      onToggle={toggle}
      footer={footer}
      onClose={onClose}
    />
  );
}
