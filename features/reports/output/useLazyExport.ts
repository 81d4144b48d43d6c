import { useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import type { ReportPreset } from '../run/reportChoices';
import { useReport } from '../run/useReport';

/** Print and Excel for a screen that shows the same records by itself. The service is asked only when one is wanted. */
export function useLazyExport(reportId: string, presetFor: (today: string) => ReportPreset) {
  const [today] = useState(todayIso);
  const report = useReport(reportId, {}, { ...presetFor(today), lazy: true });
  return {
    available: report.ready,
    canExport: report.canExport,
    offline: report.offline,
    options: report.printOptions,
    print: report.print,
    excel: (optionIds: readonly string[]) =>
      report.exportExcel(
        report.exportColumns.map(({ id }) => id),
        optionIds,
      ),
  };
}

export type LazyExport = ReturnType<typeof useLazyExport>;
