import type { ReportColumnDef, ReportDef } from '@/domain/reports/reportDef';
import type { Params } from './report';

/** The columns that a user may see in a view of a report. */
export function shownColumns(def: ReportDef, params: Params, seesCosts: boolean): ReportColumnDef[] {
  return def.columns.filter(
    ({ views, param, cost }) =>
      (!views || views.includes(params.view ?? '')) && (!param || params[param]) && (!cost || seesCosts),
  );
}
