import { useT } from '@/core/messages/useT';
import type { ReportPreset } from '@/features/reports/run/reportChoices';
import { useReport } from '@/features/reports/run/useReport';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { AsOfNote, ReportWait } from '../ReportWait';
import { ReportRowCard } from './ReportRowCard';

interface CodePopupSheetProps {
  readonly reportId: string;
  readonly code: string;
  readonly preset: ReportPreset;
  readonly onClose: () => void;
}

/** The items behind one HSN or SAC code in a report. */
export function CodePopupSheet({ reportId, code, preset, onClose }: CodePopupSheetProps) {
  const t = useT();
  const push = useNavigate();
  function navigate(path: string) {
    // An open sheet would cover the page that is opened.
    onClose();
    push(path);
  }
  const report = useReport(reportId, { navigate }, preset);

  function body() {
    if (report.unanswered) return <ReportWait report={report} />;
    const value = report.summary.find(({ id }) => id === 'value')?.view.text ?? '';
    return (
      <>
        <AsOfNote asOf={report.asOf} />
        {report.rows.map((row, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a report have no ids, and keep their places
          <ReportRowCard key={at} row={row} columns={report.columns} cell={report.cell} open={report.open} />
        ))}
        <Text variant="label">{`${t('hsn_totalValue')}: ${value} · ${t('hsn_totalCount')}: ${report.totalRows}`}</Text>
      </>
    );
  }

  return (
    <Sheet open title={t('hsn_popupTitle', { code })} onClose={onClose}>
      {body()}
    </Sheet>
  );
}
