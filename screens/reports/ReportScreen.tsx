import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { reportOpenFromSearch } from '@/features/reports/model/reportLink';
import type { ReportPreset } from '@/features/reports/run/reportChoices';
import { useReport } from '@/features/reports/run/useReport';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate, useRouteParams } from '@/features/shared/editing/useRoute';
import { AssistantLaunchButton } from '@/ui/controls/AssistantLaunch';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { CodePopupSheet } from './content/CodePopupSheet';
import { ReportList } from './content/ReportList';
import { ReportHead } from './head/ReportHead';

interface ReportViewProps {
  readonly id: string;
  readonly preset?: ReportPreset | null;
}

export function ReportView({ id, preset }: ReportViewProps) {
  const t = useT();
  const report = useReport(id, { navigate: useNavigate() }, preset);
  const leave = useGoBack(paths.reports);
  const back = () => (report.allowed && report.escape()) || leave();
  const header = (
    <PageHeader
      title={t(report.title)}
      backLabel={t('report_back')}
      onBack={back}
      actions={<AssistantLaunchButton />}
    />
  );
  return (
    <Page header={header}>
      {report.allowed ? (
        <ReportList report={report} head={<ReportHead report={report} />} />
      ) : (
        <EmptyState icon="chart" title={t('reports_none')} body={t('reports_noneBody')} />
      )}
      {report.popup && <CodePopupSheet reportId={id} {...report.popup} onClose={report.closePopup} />}
    </Page>
  );
}

/** The page of every report in the catalogue. */
export function ReportScreen() {
  const { id = '', ...query } = useRouteParams();
  return <ReportView id={id} preset={reportOpenFromSearch(query)} />;
}
