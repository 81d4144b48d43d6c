/*
 * Selects what a report displays for a view: the views on offer, their labels, and the columns and
 * summary figures that remain.
 */
import type { ReportParams, ReportResult } from '@/core/api/reports';
import type { PlainMessageId } from '@/core/messages/useT';
import type { ReportColumnDef, ReportDef, ReportParamDef, ReportSummaryDef } from '@/domain/reports/reportDef';
import { catalogueLabel } from './reportDefs';

export const reportAllViews = (def: ReportDef | null): readonly string[] => def?.views ?? [];

/** The views that the user can switch between. The others open only in a pop-up. */
export const reportViews = (def: ReportDef | null): string[] =>
  reportAllViews(def).filter((view) => !def?.popup_views?.includes(view));

export function reportViewLabel(def: ReportDef | null, view: string): PlainMessageId {
  const own = def?.view_labels?.[view];
  if (own) return catalogueLabel(own);
  return view === 'accounting' ? 'report_viewAccounting' : 'report_viewSimple';
}

/**
 * Without a `views` list, or without a chosen view, nothing is hidden.
 */
export const paramInView = ({ views }: Pick<ReportParamDef, 'views'>, view?: string | null): boolean =>
  !views || !view || views.includes(view);

/**
 * A column tied to a parameter also needs a value for it in `values`. By default there are none,
 * so such columns are left out.
 */
export const viewColumns = (def: ReportDef, view?: string | null, values: ReportParams = {}): ReportColumnDef[] =>
  def.columns.filter((column) => paramInView(column, view) && (!column.param || Boolean(values[column.param])));

/**
 * Follows the order of the definition, not that of the result.
 */
export const shownMetrics = (def: ReportDef, summary: ReportResult['summary'], costView: boolean): ReportSummaryDef[] =>
  def.summary.filter(({ id, cost }) => (costView || !cost) && summary.some((figure) => figure.id === id));
