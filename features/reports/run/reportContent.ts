import type { ReportResult, ReportRow } from '@/core/api/reports';
import type { PlainMessageId } from '@/core/messages/useT';
import type { ReportColumnDef, ReportDef, ReportSectionDef, ReportSummaryDef } from '@/domain/reports/reportDef';
import { type CellContext, type CellView, cellView } from '../model/cellView';
import { catalogueLabel, reportSections } from '../model/reportDefs';
import { shownMetrics } from '../model/reportViews';
import { rowCell } from '../model/rowCell';

export interface SummaryFigure {
  readonly id: string;
  readonly label: PlainMessageId;
  readonly type: ReportSummaryDef['type'];
  readonly view: CellView;
}

export const reportSummary = (
  def: ReportDef,
  summary: ReportResult['summary'],
  costView: boolean,
  context: CellContext,
): SummaryFigure[] =>
  shownMetrics(def, summary, costView)
    .filter(({ asked }) => !asked)
    .map(({ id, label, type }) => ({
      id,
      label: catalogueLabel(label),
      type,
      view: cellView(type, summary.find((figure) => figure.id === id)?.value, context),
    }));

export interface FilledSection extends ReportSectionDef {
  readonly rows: readonly ReportRow[];
}

export const filledSections = (def: ReportDef, result: ReportResult | null): FilledSection[] =>
  reportSections(def).map((section) => ({
    ...section,
    rows: result?.sections.find(({ id }) => id === section.id)?.rows ?? [],
  }));

/** Splits a section's columns into those that label its rows and those that hold figures. */
export function sectionParts({ columns }: ReportSectionDef) {
  const leading = columns[0]?.id === 'no' && columns[1]?.type === 'gst_line' ? 2 : 1;
  return { labels: columns.slice(0, leading), values: columns.slice(leading) };
}

/** A section whose rows have labels but no figures starts folded. */
export function startsUnfolded(section: FilledSection, context: CellContext): boolean {
  const figures = sectionParts(section).values.filter(({ type }) => type !== 'gst_line');
  const hasFigure = (row: ReportRow) => figures.some((column) => rowCell(column, row, context).text !== '');
  return section.rows.length === 0 || section.rows.some(hasFigure);
}

const filled = new WeakMap<ReportResult, Map<ReportColumnDef, boolean>>();

/**
 * Whether any row has a text in the column. Cached for each page, so that a new page does not cause a search of all
 * earlier ones.
 */
export function columnFilled(pages: readonly ReportResult[], column: ReportColumnDef, context: CellContext): boolean {
  return pages.some((page) => {
    const known = filled.get(page) ?? new Map<ReportColumnDef, boolean>();
    filled.set(page, known);
    const found = known.get(column) ?? page.rows.some((row) => rowCell(column, row, context).text !== '');
    known.set(column, found);
    return found;
  });
}
