import { useState } from 'react';
import { View } from 'react-native';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import type { SalesExportInput } from '@/features/documents/list/salesExportPreset';
import type { SalesList } from '@/features/documents/list/useSalesList';
import { useSalesListExport, useSalesListExportAllowed } from '@/features/documents/list/useSalesListExport';
import { type ReportAction, type ReportActionKind, useReportAction } from '@/features/reports/output/useReportAction';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useTightWindow } from '@/ui/theme/useTightWindow';
import { OutputButton } from '../../reports/OutputButton';
import { PrintOptionsSheet } from '../../reports/sheets/PrintOptionsSheet';

const toolStyles = themed(({ space }) => ({
  tools: { flexDirection: 'row', gap: space[2] },
  // Negative margins, so that the buttons keep their full touch size without making their line higher.
  icon: { marginVertical: -space[2] - 2, marginHorizontal: -space[1] },
}));

interface ExportRunnerProps {
  readonly input: SalesExportInput;
  readonly mode: ReportActionKind;
  readonly run: ReportAction['run'];
  readonly onDone: () => void;
}

/** Mounted only while its sheet is open, so that the report's data is not read for users who only look at the list. */
function ExportRunner({ input, mode, run, onDone }: ExportRunnerProps) {
  const { options, print, excel } = useSalesListExport(input);
  const isExcel = mode === 'export';
  const onRun = (ids: readonly string[]) => run(mode, () => (isExcel ? excel : print)(ids));
  return <PrintOptionsSheet open excel={isExcel} printOptions={options} onRun={onRun} onClose={onDone} />;
}

/** Buttons to print the listed sales or purchases, or to export them to Excel. */
export function ListExportTools({ list: { exportInput, exportKey } }: { readonly list: SalesList }) {
  const t = useT();
  const allowed = useSalesListExportAllowed(exportInput?.docType ?? '');
  const mayExport = useCan(Perm.reportsExport);
  const { running, run } = useReportAction();
  const [mode, setMode] = useState<ReportActionKind | null>(null);
  // On a phone and in a low window, the buttons show only icons. With texts, their line would be higher.
  const icons = useTightWindow();
  const styles = useStyles(toolStyles);
  if (!exportInput || !allowed) return null;
  const button = (kind: ReportActionKind, name: string) => (
    <OutputButton
      kind={kind}
      running={running}
      onPress={() => setMode(kind)}
      {...(icons ? { variant: 'ghost', accessibilityLabel: name, style: styles.icon } : { label: name })}
    />
  );
  return (
    <View style={styles.tools}>
      {button('print', t('stb_print'))}
      {mayExport && button('export', t('stb_excel'))}
      {mode && <ExportRunner key={exportKey} input={exportInput} mode={mode} run={run} onDone={() => setMode(null)} />}
    </View>
  );
}
