import { useState } from 'react';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import type { SalesExportInput } from '@/features/documents/list/salesExportPreset';
import type { SalesList } from '@/features/documents/list/useSalesList';
import { useSalesListExport, useSalesListExportAllowed } from '@/features/documents/list/useSalesListExport';
import { type ReportAction, type ReportActionKind, useReportAction } from '@/features/reports/output/useReportAction';
import { Wrap } from '@/ui/page/Wrap';
import { OutputButton } from '../../reports/OutputButton';
import { PrintOptionsSheet } from '../../reports/sheets/PrintOptionsSheet';

interface ExportRunnerProps {
  readonly input: SalesExportInput;
  readonly mode: ReportActionKind;
  readonly run: ReportAction['run'];
  readonly onDone: () => void;
}

/** Is there only while its sheet is open: a list that is merely looked at reads nothing for its report. */
function ExportRunner({ input, mode, run, onDone }: ExportRunnerProps) {
  const { options, print, excel } = useSalesListExport(input);
  const isExcel = mode === 'export';
  const onRun = (ids: readonly string[]) => run(mode, () => (isExcel ? excel : print)(ids));
  return <PrintOptionsSheet open excel={isExcel} printOptions={options} onRun={onRun} onClose={onDone} />;
}

/** Prints the sales or purchases that a list shows, or saves them as a workbook. */
export function ListExportTools({ list: { exportInput, exportKey } }: { readonly list: SalesList }) {
  const t = useT();
  const allowed = useSalesListExportAllowed(exportInput?.docType ?? '');
  const mayExport = useCan(Perm.reportsExport);
  const { running, run } = useReportAction();
  const [mode, setMode] = useState<ReportActionKind | null>(null);
  if (!exportInput || !allowed) return null;
  return (
    <Wrap>
      <OutputButton kind="print" label={t('stb_print')} running={running} onPress={() => setMode('print')} />
      {mayExport && (
        <OutputButton kind="export" label={t('stb_excel')} running={running} onPress={() => setMode('export')} />
      )}
      {mode && <ExportRunner key={exportKey} input={exportInput} mode={mode} run={run} onDone={() => setMode(null)} />}
    </Wrap>
  );
}
