import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { usePartyStatementExport } from '@/features/parties/detail/usePartyStatementExport';
import { type ReportActionKind, useReportAction } from '@/features/reports/output/useReportAction';
import { Wrap } from '@/ui/page/Wrap';
import { OutputButton } from '../../reports/OutputButton';
import { PrintOptionsSheet } from '../../reports/sheets/PrintOptionsSheet';

/** Buttons to print a party's statement or export it to Excel. */
export function StatementTools({ partyId }: { readonly partyId: string }) {
  const t = useT();
  const { available, canExport, options, print, excel } = usePartyStatementExport(partyId);
  const { running, run } = useReportAction();
  const [sheet, setSheet] = useState<ReportActionKind | null>(null);
  if (!available) return null;
  const both = { printOptions: options, onClose: () => setSheet(null) };
  return (
    <Wrap>
      <OutputButton kind="print" label={t('ptx_print')} running={running} onPress={() => setSheet('print')} />
      {canExport && (
        <OutputButton kind="export" label={t('ptx_excel')} running={running} onPress={() => setSheet('export')} />
      )}
      <PrintOptionsSheet {...both} open={sheet === 'print'} onRun={(ids) => run('print', () => print(ids))} />
      <PrintOptionsSheet {...both} excel open={sheet === 'export'} onRun={(ids) => run('export', () => excel(ids))} />
    </Wrap>
  );
}
