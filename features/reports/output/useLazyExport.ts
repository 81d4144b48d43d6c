import { useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import type { ReportPreset } from '../run/reportChoices';
import { useReport } from '../run/useReport';

/** Print and Excel for a screen that shows the same records by itself. The service is asked only when one is wanted. */
export function useLazyExport(reportId: string, presetFor: (today: string) => ReportPreset) {
  const today = todayIso();
  const preset = presetFor(today);
  const report = useReport(reportId, {}, { ...preset, lazy: true });
  // A page that was left open overnight would print a statement that ends yesterday.
  const [presetDay, setPresetDay] = useState(today);
  if (presetDay !== today) {
    setPresetDay(today);
    report.setRange(preset.from, preset.to);
  }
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
