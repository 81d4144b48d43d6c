import type { ReportRow } from '@/core/api/reports';
import { valueText } from './rowValues';

export interface ReportRowGroup {
  readonly key: string;
  readonly rows: readonly ReportRow[];
}

/** Groups only adjacent rows with the same value, since the rows stay in the service's order. */
export function groupReportRows(rows: readonly ReportRow[], columnId: string): ReportRowGroup[] {
  const groups: { key: string; rows: ReportRow[] }[] = [];
  for (const row of rows) {
    const key = valueText(row[columnId]);
    const last = groups.at(-1);
    if (last?.key === key) last.rows.push(row);
    else groups.push({ key, rows: [row] });
  }
  return groups;
}
