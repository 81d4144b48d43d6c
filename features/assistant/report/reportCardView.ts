import type { ReportParams, ReportResult } from '@/core/api/reports';
import type { AnswerMetric } from '@/core/assistant/answerViews';
import type { T } from '@/core/messages/useT';
import type { ReportDef } from '@/domain/reports/reportDef';
import { catalogueLabel, hasParam, reportParam } from '../../reports/model/reportDefs';
import { dateText, reportPeriods } from '../../reports/model/reportPeriods';
import { rowCell } from '../../reports/model/rowCell';
import { entryFor, valueText } from '../../reports/model/rowValues';
import { momentText } from '../../shared/values/momentText';
import type { CompareFact } from '../compareFacts';
import { answerValue } from '../compareView';
import type { AnswerOption } from '../names/namePrompts';
import { nameFields } from './nameFields';
import { chosenIds, periodLabel, type ReportQuestion } from './plannedQuestion';
import { answerMetrics, type ReportMetric, rankRows, TOP_ROWS } from './reportFigures';
import { optionText } from './reportPrompts';
import { RANKED_ROWS, type ReportRunState } from './runForCard';

export interface ChoiceChip {
  readonly value: string;
  readonly options: readonly AnswerOption[];
}

interface Figures {
  readonly main: AnswerMetric | null;
  readonly others: readonly AnswerMetric[];
  /** Replaces the label of the main figure. */
  readonly note: string | null;
}

export interface ReportCardView extends Figures {
  readonly report: string;
  readonly title: string;
  readonly period: string;
  /** If a saved copy is shown offline, the time when it was saved. */
  readonly asOf: string | null;
  /** Tells the user that the figures are from a saved copy. Shown and also read aloud. */
  readonly copyNote: string | null;
  readonly loading: boolean;
  readonly error: string | null;
  readonly reportChip: ChoiceChip;
  readonly periodChip: ChoiceChip | null;
  /** `value` is empty if all figures are shown. */
  readonly askChip: ChoiceChip;
  readonly partyChip: { readonly value: string; readonly chosen: boolean } | null;
}

/** A question that is complete and can run, with the state of its run. */
export interface ReadyReport {
  readonly def: ReportDef;
  readonly question: ReportQuestion;
  /** The parameters as they are sent. */
  readonly params: ReportParams;
  readonly run: ReportRunState;
  readonly costView: boolean;
}

/**
 * The period of the sent parameters. It can differ from the one in the question, e.g. an annual return always covers
 * the whole year.
 */
function daysOf({ question, params: { date, from, to } }: ReadyReport, t: T) {
  if (date) return { from: date, to: date, short: dateText(date), long: t('assistant_asOf', { date: dateText(date) }) };
  if (!from || !to) return null;
  const texts = { from: dateText(from), to: dateText(to) };
  const isPreset = question.period !== 'custom' && from === question.range.from && to === question.range.to;
  const short = isPreset ? t(periodLabel(question.period)) : t('assistant_dates', texts);
  return { from, to, short, long: isPreset ? t('assistant_periodWords', { label: short, ...texts }) : short };
}

/** The note that only the first rows of the report were ranked: 1,000 rows, or fewer if they come from a saved copy. */
const partialNote = (label: string, count: number, t: T) =>
  count < RANKED_ROWS ? t('assistant_topOfFirst', { label, count }) : t('assistant_topPartial', { label });

function topFigures(
  { def, question: { top, enums }, params, costView }: ReadyReport,
  result: ReportResult,
  t: T,
): Figures | null {
  const column = def.columns.find(({ id }) => id === top?.by);
  if (!top || !column || (column.cost && !costView)) return null;
  const { rows, partial } = rankRows(def, result, top, TOP_ROWS, (named, row) => rowCell(named, row, { t }).text);
  const [first, ...next] = rows.map(({ name, value }) => ({
    name,
    text: answerValue(column.type, value, { t, view: params.view }).text,
  }));
  if (!first) return null;
  // Amounts to pay are negative, so the largest debt is the lowest balance.
  const isDebt = column.type === 'balance' && Object.values(enums).includes('payable');
  const label = t((top.order === 'asc') === isDebt ? 'assistant_topMost' : 'assistant_topLeast', {
    label: t(catalogueLabel(column.label)),
  });
  return {
    main: { id: 'top', label, text: `${first.name} · ${first.text}` },
    others: next.map(({ name, text }, at) => ({ id: `top${at + 2}`, label: `${at + 2}. ${name}`, text })),
    note: partial ? partialNote(label, result.rows.length, t) : null,
  };
}

const figureWords = {
  // These totals are after returns. Today's sales on the home screen are before returns, so they can be higher.
  'sale total': 'assistant_afterReturns',
  'purchase total': 'assistant_afterReturns',
  // These totals leave out money that was entered on the bills themselves.
  'payments money_in': 'assistant_onlyReceived',
  'payments money_out': 'assistant_onlyPaid',
} as const;

/** The label of a figure. For some figures, it also says what they leave out. */
function figureLabel({ report, enums }: ReportQuestion, { id, label }: Pick<ReportMetric, 'id' | 'label'>, t: T) {
  const words = entryFor(figureWords, `${report} ${id}`);
  return words && !enums.status ? t(words, { label: t(label) }) : t(label);
}

/** A figure for each row. Used for reports with few rows. */
function rowFigures({ def, question, params, costView }: ReadyReport, { rows }: ReportResult, t: T): AnswerMetric[] {
  const [first, ...columns] = def.columns;
  const column = columns.find(({ id }) => id === question.ask) ?? columns[0];
  if (!first || !column || (column.cost && !costView)) return [];
  return rows.map((row, at) => ({
    id: `row${at + 1}`,
    label: rowCell(first, row, { t }).text,
    ...answerValue(column.type, valueText(row[column.id]), { t, view: params.view }),
  }));
}

function summaryFigures(ready: ReadyReport, result: ReportResult, t: T): Figures {
  const { def, question, params, costView } = ready;
  const shown = (metric: ReportMetric) => ({
    id: metric.id,
    label: figureLabel(question, metric, t),
    ...answerValue(metric.type, metric.value, { t, view: params.view }),
  });
  const { main, others } = answerMetrics(def, question, result, costView);
  const isUsual = main && question.askVia === 'habit' && main.id === question.ask;
  return {
    main: main && shown(main),
    others: def.answer_rows ? rowFigures(ready, result, t) : others.map(shown),
    note: isUsual ? t('assistant_yourUsual', { label: t(main.label) }) : null,
  };
}

/**
 * The title names the chosen options and records. Otherwise the number of unpaid bills would look like the number of
 * all bills.
 */
function titleOf({ def, question: { enums, names } }: ReadyReport, t: T): string {
  const options = Object.entries(enums).map(([param, option]) => optionText(reportParam(def, param), option, t));
  const records = nameFields.flatMap((field) => names[field]?.name ?? []);
  return [t(catalogueLabel(def.title)), ...options, ...records].join(' · ');
}

const noFigures: Figures = { main: null, others: [], note: null };

/** `reports` are the reports that the member may open. */
export function reportCardView(ready: ReadyReport, reports: readonly ReportDef[], t: T): ReportCardView {
  const { def, question, run, costView } = ready;
  const option = ({ id, label }: { id: string; label: string }) => ({ id, label: t(catalogueLabel(label)) });
  const periods = reportPeriods.filter(({ id }) => id !== 'custom' || question.period === 'custom');
  const { party } = question.names;
  const asOf = run.status === 'done' ? run.asOf : null;
  const takesParty = hasParam(def, 'party_id') && reports.includes(def);
  return {
    report: def.id,
    title: titleOf(ready, t),
    period: daysOf(ready, t)?.long ?? '',
    ...(run.status === 'done' ? (topFigures(ready, run.result, t) ?? summaryFigures(ready, run.result, t)) : noFigures),
    asOf,
    copyNote: asOf && t('report_asOf', { time: momentText(asOf) }),
    loading: run.status === 'loading',
    error: run.status === 'failed' ? t(run.message) : null,
    reportChip: { value: def.id, options: reports.map(({ id, title }) => option({ id, label: title })) },
    periodChip: hasParam(def, 'from') ? { value: question.period, options: periods.map(option) } : null,
    askChip: { value: question.ask ?? '', options: def.summary.filter(({ cost }) => costView || !cost).map(option) },
    partyChip: takesParty ? { value: party?.name ?? '', chosen: party !== undefined } : null,
  };
}

/**
 * The card's figure for a comparison with other cards. Returns undefined while the report runs, and null if there is no
 * such figure.
 */
export function comparableFact(ready: ReadyReport, t: T): CompareFact | null | undefined {
  const { def, question, run, costView } = ready;
  if (run.status !== 'done') return run.status === 'failed' ? null : undefined;
  const { main } = answerMetrics(def, question, run.result, costView);
  const days = daysOf(ready, t);
  if (question.top || !main || !days) return null;
  const { id: metric, label, type, value } = main;
  const scope = JSON.stringify([chosenIds(question), question.enums]);
  return {
    report: def.id,
    scope,
    metric,
    label: t(label),
    type,
    value,
    from: days.from,
    to: days.to,
    period: days.short,
  };
}
