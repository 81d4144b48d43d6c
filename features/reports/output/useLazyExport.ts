import { useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import type { ReportPreset } from '../run/reportChoices';
import { useReport } from '../run/useReport';

/**
 * Print and Excel export for a screen that shows the same records itself. The report is only requested once the user
 * prints or exports.
 */
export function useLazyExport(reportId: string, presetFor: (today: string) => ReportPreset) {
  const today = todayIso();
  const preset = presetFor(today);
  const report = useReport(reportId, {}, { ...preset, lazy: true });
  // Updates the period on a new day: a page left open overnight would otherwise print a statement that ends yesterday.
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
