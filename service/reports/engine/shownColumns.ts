import type { ReportColumnDef, ReportDef } from '@/domain/reports/reportDef';
import type { Params } from './report';

/** The columns that a reply may hold. What is not among them is in no row, total, filter or file. */
export function shownColumns(def: ReportDef, params: Params, seesCosts: boolean): ReportColumnDef[] {
  return def.columns.filter(
    ({ views, param, cost }) =>
      (!views || views.includes(params.view ?? '')) && (!param || params[param]) && (!cost || seesCosts),
  );
}
