import { useT } from '@/core/messages/useT';
import { reportTimeText } from '@/features/reports/output/printedReport';
import type { ReportModel } from '@/features/reports/run/useReport';
import { Loading } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';
import { NotAnswered } from './NotAnswered';

/** Shown instead of a report that is `unanswered`: still loading, failed, or offline without a saved copy. */
export function ReportWait({ report }: { readonly report: ReportModel }) {
  if (report.error) return <NotAnswered message="report_err_load" retry={report.refresh} />;
  return report.isLoading ? (
    <Loading />
  ) : (
    <NotAnswered offline message="report_offlineNoCache" retry={report.refresh} />
  );
}

export function AsOfNote({ asOf }: Pick<ReportModel, 'asOf'>) {
  const t = useT();
  return asOf && <Note icon="cloud-off">{t('report_asOf', { time: reportTimeText(asOf) })}</Note>;
}
