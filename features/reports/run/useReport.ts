import { useCallback, useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { useT } from '@/core/messages/useT';
import type { ReportDef } from '@/domain/reports/reportDef';
import { describeFilter } from '../../shared/lists/columnFilters';
import { useColumnFilters } from '../../shared/lists/useColumnFilters';
import { useGstErrorsBar } from '../gst/useGstErrorsBar';
import { useReportAccess } from '../home/reportAccess';
import { catalogueLabel, hasParam, reportDef, reportExports, reportParam } from '../model/reportDefs';
import { reportFilterColumn, withChosenValues } from '../model/reportFilters';
import { gstExportBlock } from '../output/gstFiles';
import { useReportOutput } from '../output/useReportOutput';
import { firmChoice } from './firmChoice';
import { periodChoice } from './periodChoice';
import { openingChoices, type ReportPreset } from './reportChoices';
import { reportControls } from './reportControls';
import { reportQuestion } from './reportQuestion';
import { useAfterUpload } from './useAfterUpload';
import { useReportDrill } from './useReportDrill';
import { useReportPages } from './useReportPages';
import { useReportRecords } from './useReportRecords';
import { useReportRows } from './useReportRows';
import { useReportSetting } from './useReportSetting';

export type ReportModel = ReturnType<typeof useReport>;

/** Used for an id that is not in the catalogue. Nobody has access to this report, and all its lists are empty. */
const noReport: ReportDef = {
  id: '',
  group: '',
  title: 'reports',
  description: 'reports',
  perm: 'reports.view',
  params: [],
  summary: [],
  columns: [],
  exports: [],
};

/** Whether the report needs the list of bank accounts, for a parameter or for the filter of payment types. */
const knowsBanks = ({ params, columns }: ReportDef, preset: ReportPreset | null) =>
  params.some(({ type }) => type === 'bank') ||
  columns.some(({ id, type }) => type === 'payment_types' && (!preset?.lazy || preset.filters?.[id]));

/**
 * State and actions of any report in the catalogue. The dates and filters of `preset` are only read on the first
 * render.
 */
export function useReport(
  reportId: string,
  { navigate }: { readonly navigate?: (path: string) => void } = {},
  preset: ReportPreset | null = null,
) {
  const t = useT();
  const known = reportDef(reportId);
  const def = known ?? noReport;
  const lazy = preset?.lazy ?? false;
  const { allowed, ownOnly } = useReportAccess().access(known);
  const { setting, read } = useReportSetting(knowsBanks(def, preset));

  const [choices, setChoices] = useState(() => openingChoices(known, preset, setting.today));
  const setFilter = useCallback((id: string, value: string | null) => {
    setChoices((last) => ({ ...last, filters: { ...last.filters, [id]: value ?? '' } }));
  }, []);
  const cf = useColumnFilters(undefined, preset?.filters);
  const question = reportQuestion(def, choices, { view: preset?.view, filters: cf.filters }, setting);
  const { params, columnFilters } = question;
  const missing = def.params.filter(({ id, required }) => required && !params[id]).map(({ id }) => id);
  const ready = allowed && missing.length === 0;

  const enabled = ready && !lazy && !read.isLoading && !read.error;
  const answer = useReportPages({ reportId, params, enabled, ownOnly });
  const content = useReportRows(def, question, answer, setting.costView);
  const isLoading = allowed && !lazy && (read.isLoading || answer.isLoading);
  const failure = read.error || answer.failure;

  const makesReturn = reportExports(def, 'gst-json');
  const review = makesReturn && enabled ? { ...question.range, firmId: params.firm_id ?? null } : null;
  const gstErrors = useGstErrorsBar(review, { navigate });
  function refresh() {
    if (read.error) read.retry();
    answer.refresh();
    gstErrors.refresh();
  }
  const pendingOnDevice = useAfterUpload(refresh);

  const { chosenParty, chosenItem, branches, ...offered } = useReportRecords(def, params);
  const controls = reportControls(def, question, { banks: setting.banks, ...offered }, t);
  const facets = withChosenValues(answer.result?.facets ?? {}, columnFilters);
  const filterColumns = content.columns.flatMap(
    (column) => reportFilterColumn(def, column, facets, t, setting.banks) ?? [],
  );
  const filterColumn = (id: string) => filterColumns.find((column) => column.id === id) ?? null;
  function describeColumnFilter(id: string): string {
    const [column, filter] = [filterColumn(id), columnFilters[id]];
    return column && filter ? describeFilter(column, filter, t) : '';
  }

  const output = useReportOutput({
    def,
    question,
    ready,
    preset,
    setting,
    party: chosenParty,
    shown: answer.result && !answer.outdated ? { result: answer.result, rows: answer.rows } : null,
    subtitle: {
      controls,
      filterTexts: filterColumns.map(({ id }) => describeColumnFilter(id)),
      names: {
        party: chosenParty?.name,
        item: chosenItem?.name,
        godown: branches.find(({ id }) => id === params.branch_id)?.name,
        firm: setting.firms.options.find(({ id }) => id === params.firm_id && id === choices.filters.firm_id)?.name,
      },
    },
  });

  return {
    def: known,
    title: catalogueLabel(def.title),
    allowed,
    ownOnly,
    ...periodChoice(known, choices, setChoices, setting),
    has: (paramId: string) => hasParam(def, paramId),
    controls,
    filters: choices.filters,
    setFilter,
    missing,
    chosenParty,
    partyRequired: reportParam(def, 'party_id')?.required ?? false,
    chosenItem,
    itemRequired: reportParam(def, 'item_id')?.required ?? false,
    branches,
    firm: firmChoice(def, setting.firms, choices.filters.firm_id, (id) => setFilter('firm_id', id)),
    ...useReportDrill(def, question, setFilter, navigate),

    ready,
    isLoading,
    /**
     * True while the report is loading, after a failure, and offline without a saved copy. The screen must not say "no
     * records" in these cases.
     */
    unanswered: isLoading || Boolean(failure) || (answer.offline && !answer.result),
    isFetching: answer.isFetching,
    outdated: answer.outdated,
    offline: answer.offline,
    asOf: answer.asOf,
    error: failure ? toUserError(failure) : null,
    pendingOnDevice,
    refresh,
    ...content,
    hasMore: answer.hasMore,
    loadMore: answer.loadMore,
    loadingMore: answer.loadingMore,

    filterColumns,
    filterColumn,
    columnFilter: (id: string) => columnFilters[id] ?? null,
    setColumnFilter: cf.set,
    clearColumnFilters: cf.clearAll,
    filtersActive: Object.keys(columnFilters).length,
    describeColumnFilter,

    exportColumns: question.exportColumns,
    ...output,
    gstErrors,
    unresolvedErrors: gstErrors.total,
    gstAsks: (format: 'gst-json' | 'xlsx') => gstErrors.total > 0 && !gstExportBlock(params, format),
    gstChecking: makesReturn && (read.isLoading || gstErrors.loading),
    gstNeedsFirm: makesReturn && !read.isLoading && !params.firm_id,
  };
}
