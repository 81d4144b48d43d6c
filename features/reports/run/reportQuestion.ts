import type { ReportParams } from '@/core/api/reports';
import type { ColumnFilters } from '@/data/store/columnFilter';
import type { ReportColumnDef, ReportDef } from '@/domain/reports/reportDef';
import { filtersParam } from '../../shared/lists/columnFilters';
import type { FirmOption } from '../../shared/lists/firmFilter';
import { firmFilterNoAll, reportExports, reportFirmShown } from '../model/reportDefs';
import type { NamedChoice } from '../model/reportFilters';
import { buildReportParams } from '../model/reportParams';
import type { ReportRange } from '../model/reportPeriods';
import { reportAllViews, reportViews, viewColumns } from '../model/reportViews';
import {
  chosenRange,
  openingChoices,
  type ReportCalendar,
  type ReportChoices,
  type ReportPreset,
} from './reportChoices';

/** What the parameters of a report depend on besides the user's choices. */
export interface ReportSetting extends ReportCalendar {
  readonly banks: readonly NamedChoice[];
  readonly firms: { readonly show: boolean; readonly options: readonly FirmOption[] };
  /** The view that the user chose last in each report, by the report's id. */
  readonly savedViews: Readonly<Record<string, string | undefined>>;
  readonly costView: boolean;
}

/** The parameters sent to the service, and the values that they are built from. */
export interface ReportRequest {
  readonly view: string | null;
  readonly range: ReportRange;
  /** The columns that the user may see in this view, including those that only exports have. */
  readonly exportColumns: readonly ReportColumnDef[];
  /** The filters for `exportColumns`. Filters for columns of another view are kept on the screen, but not sent. */
  readonly columnFilters: ColumnFilters;
  readonly params: ReportParams;
}

export const defaultFirmId = (options: readonly FirmOption[]): string | null =>
  (options.find(({ isDefault }) => isDefault) ?? options[0])?.id ?? null;

function viewInEffect(def: ReportDef, asked: string | undefined, saved: string | undefined): string | null {
  if (asked && reportAllViews(def).includes(asked)) return asked;
  const views = reportViews(def);
  return views.find((view) => view === saved) ?? views[0] ?? null;
}

/** Adds the default firm to a report that must cover a single firm, if the user has chosen none. */
function withDefaultFirm(def: ReportDef, params: ReportParams, firms: ReportSetting['firms']): ReportParams {
  const needsOne = firmFilterNoAll(def) || (reportExports(def, 'gst-json') && !reportFirmShown(def, firms.show));
  const firmId = needsOne && !params.firm_id ? defaultFirmId(firms.options) : null;
  return firmId ? { ...params, firm_id: firmId } : params;
}

export function reportQuestion(
  def: ReportDef,
  choices: ReportChoices,
  { view: asked, filters: allFilters = {} }: Pick<ReportPreset, 'view' | 'filters'>,
  setting: ReportSetting,
): ReportRequest {
  const { date, filters } = choices;
  const view = viewInEffect(def, asked, setting.savedViews[def.id]);
  const range = chosenRange(def, choices, setting);
  const exportColumns = viewColumns(def, view, filters).filter(({ cost }) => setting.costView || !cost);
  const columnFilters = Object.fromEntries(
    Object.entries(allFilters).filter(([id, filter]) => filter && exportColumns.some((column) => column.id === id)),
  );
  const firstBankId = setting.banks[0]?.id;
  const filtersJson = filtersParam(columnFilters);
  const built = buildReportParams(def, { date, range, filters, view, firstBankId, filtersJson });
  return { view, range, exportColumns, columnFilters, params: withDefaultFirm(def, built, setting.firms) };
}

/**
 * Returns exactly the parameters that the report's screen sends when it opens with this preset, in the same order. The
 * assistant uses them, so that it shares cached results with the screen.
 */
export const openingParams = (def: ReportDef, preset: ReportPreset | null, setting: ReportSetting): ReportParams =>
  reportQuestion(def, openingChoices(def, preset, setting.today), preset ?? {}, setting).params;
