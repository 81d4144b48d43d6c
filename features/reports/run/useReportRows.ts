import { useCallback, useMemo, useState } from 'react';
import type { ReportResult, ReportRow } from '@/core/api/reports';
import { useT } from '@/core/messages/useT';
import type { ReportColumnDef, ReportDef } from '@/domain/reports/reportDef';
import { groupReportRows } from '../model/groupReportRows';
import { isStatement, reportGroupBy } from '../model/reportDefs';
import { rowCell } from '../model/rowCell';
import { statementRow } from '../model/statementRow';
import { columnFilled, filledSections, reportSummary } from './reportContent';
import type { ReportRequest } from './reportQuestion';

interface Answer {
  readonly pages: readonly ReportResult[];
  readonly result: ReportResult | null;
  readonly rows: readonly ReportRow[];
}

/** Prepares a report's rows, columns and totals for the screen. */
export function useReportRows(def: ReportDef, question: ReportRequest, answer: Answer, costView: boolean) {
  const t = useT();
  const { view, exportColumns, columnFilters } = question;
  const { pages, result, rows } = answer;
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set());
  const context = { t, view };
  const groupBy = reportGroupBy(def);
  const statement = isStatement(def);
  const columns = exportColumns.filter(({ export_only }) => !export_only);
  const summary = reportSummary(def, result?.summary ?? [], costView, context);
  const sections = useMemo(() => filledSections(def, result), [def, result]);

  const shown = columns.filter(
    (column) => column.id !== groupBy && (columnFilters[column.id] || columnFilled(pages, column, context)),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new array would render every card again
  const shownColumns = useMemo(() => shown, [view, shown.map(({ id }) => id).join()]);
  const cell = useCallback((column: ReportColumnDef, row: ReportRow) => rowCell(column, row, { t, view }), [t, view]);

  const groups = useMemo(
    () =>
      groupBy ? groupReportRows(rows, groupBy).map((group) => ({ ...group, open: !folded.has(group.key) })) : null,
    [groupBy, rows, folded],
  );
  const toggleGroup = useCallback((key: string) => {
    setFolded((last) => {
      const next = new Set(last);
      if (!next.delete(key)) next.add(key);
      return next;
    });
  }, []);

  return {
    summary,
    columns,
    /** The columns on the cards. Columns without a value in any row are left out, unless they have a filter. */
    shownColumns,
    cell,
    rows,
    totalRows: result?.totalRows ?? 0,
    totals: result?.totals ?? null,
    hasData: Boolean(result?.summary.length) || rows.length > 0 || sections.some((section) => section.rows.length > 0),
    statement,
    statementRows: useMemo(() => (statement ? rows.map((row) => statementRow(row, t)) : []), [statement, rows, t]),
    sectioned: sections.length > 0,
    sections,
    sectionCell: cell,
    groupBy,
    groups,
    toggleGroup,
  };
}
