import type { ReportParams } from '@/core/api/reports';
import type { PlainMessageId } from '@/core/messages/useT';
import { rankColumns } from '@/domain/reports/rankColumns';
import type { ReportDef } from '@/domain/reports/reportDef';
import { hasParam, reportDef } from '../../reports/model/reportDefs';
import { reportLink } from '../../reports/model/reportLink';
import { buildReportParams, type ReportParamInput } from '../../reports/model/reportParams';
import {
  type ReportPeriod,
  type ReportRange,
  reportPeriodBounds,
  reportPeriods,
} from '../../reports/model/reportPeriods';
import type { ReportCalendar, ReportPreset } from '../../reports/run/reportChoices';
import { SPOKEN_NAME_MAX } from '../intentSchema';
import type { ChosenName } from '../names/settleName';
import { type NameField, nameFields, nameParamOf } from './nameFields';
import type { ReportRunArgs } from './reportRunSchema';

export interface TopQuestion {
  readonly by: string;
  readonly order: 'desc' | 'asc';
}

/** The question that a card sends to a report. Names are replaced by the records that they mean. */
export interface ReportQuestion {
  readonly report: string;
  readonly period: ReportPeriod;
  readonly range: ReportRange;
  /** The date for reports that take a single date instead of a period. */
  readonly asOf: string;
  readonly names: Readonly<Partial<Record<NameField, ChosenName>>>;
  /** The chosen option of each enum parameter, by the parameter's id. */
  readonly enums: ReportParams;
  /** Ids of the toggles that are on. */
  readonly toggles: readonly string[];
  /** The figure to show first. */
  readonly ask: string | null;
  readonly askVia: 'said' | 'habit' | null;
  readonly top: TopQuestion | null;
}

/** The date for a report of a single day: the end of the period or, if that is in the future, today. */
export const asOfDay = ({ to }: ReportRange, today: string): string => (to < today ? to : today);

export const periodLabel = (period: string): PlainMessageId =>
  reportPeriods.find(({ id }) => id === period)?.label ?? 'sales_periodCustom';

export interface QuestionEdit {
  readonly report?: string;
  readonly period?: ReportPeriod;
  readonly range?: ReportRange;
  /** Null shows all figures. */
  readonly ask?: string | null;
}

function editedPeriod(question: ReportQuestion, edit: QuestionEdit, { today, fyStartMonth }: ReportCalendar) {
  const preset = edit.period && reportPeriodBounds(edit.period, today, fyStartMonth);
  if (edit.period && preset) return { period: edit.period, range: preset };
  return edit.range ? ({ period: 'custom', range: edit.range } as const) : question;
}

/**
 * Applies a change that the user made with a chip. If the report changes, names, options and figures that the new
 * report does not have are removed.
 */
export function editQuestion(question: ReportQuestion, edit: QuestionEdit, calendar: ReportCalendar): ReportQuestion {
  const def = reportDef(edit.report ?? question.report);
  if (!def) return question;
  const { period, range } = editedPeriod(question, edit, calendar);
  const keepsAsk = edit.ask === undefined && def.summary.some(({ id }) => id === question.ask);
  const names = nameFields.filter((field) => question.names[field] && nameParamOf(def, field));
  // Two reports can have a parameter with the same id, but with different options.
  const isOption = ([id, option]: [string, string]) =>
    def.params.some((param) => param.id === id && param.options?.includes(option));
  return {
    report: def.id,
    period,
    range,
    asOf: asOfDay(range, calendar.today),
    names: Object.fromEntries(names.map((field) => [field, question.names[field]])),
    enums: Object.fromEntries(Object.entries(question.enums).filter(isOption)),
    toggles: question.toggles.filter((id) => hasParam(def, id)),
    ask: keepsAsk ? question.ask : (edit.ask ?? null),
    askVia: keepsAsk ? question.askVia : edit.ask ? 'said' : null,
    top: question.top && rankColumns(def).includes(question.top.by) ? question.top : null,
  };
}

/**
 * Returns the question in the form that is reported to the assistant's gateway: as the arguments of a "report.run"
 * intent.
 */
export function questionIntent({
  report,
  period,
  range,
  names,
  enums,
  toggles,
  ask,
  top,
}: ReportQuestion): ReportRunArgs {
  const args: ReportRunArgs = { report, period: period === 'custom' ? { from: range.from, to: range.to } : period };
  for (const field of nameFields) {
    const chosen = names[field];
    if (chosen) args[field] = { text: chosen.name.slice(0, SPOKEN_NAME_MAX) };
  }
  const [status] = Object.values(enums);
  if (status) args.status = status;
  if (toggles.length > 0) args.toggles = Object.fromEntries(toggles.map((id) => [id, true]));
  if (ask) args.ask = ask;
  if (top) args.top = top;
  return args;
}

/** The ids of the chosen records, one for each name field. An empty string for a field without a record. */
export const chosenIds = ({ names }: ReportQuestion): string[] => nameFields.map((field) => names[field]?.id ?? '');

const gistOf = (question: ReportQuestion) =>
  [question.report, question.period, question.range.from, question.range.to, ...chosenIds(question), question.ask].join(
    '|',
  );

/**
 * Whether two questions differ in the report, the period, a record or the requested figure. Statuses, toggles and
 * rankings are not compared.
 */
export const questionEdited = (a: ReportQuestion, b: ReportQuestion): boolean => gistOf(a) !== gistOf(b);

/**
 * The chosen values of the report's parameters, by parameter id. Keep their order: it is part of the cache key of the
 * copy that the report's screen saves.
 */
export function questionFilters(def: ReportDef, { enums, toggles, names }: ReportQuestion): ReportParams {
  const filters: Record<string, string> = { ...enums };
  for (const id of toggles) filters[id] = '1';
  for (const field of nameFields) {
    const [param, chosen] = [nameParamOf(def, field), names[field]];
    if (param && chosen) filters[param.id] = chosen.id;
  }
  return filters;
}

/**
 * Builds the report's parameters from the question. Defaults that the report's screen adds, e.g. the firm, are not
 * included.
 */
export const questionParams = (
  def: ReportDef,
  question: ReportQuestion,
  { view, firstBankId = null }: Pick<ReportParamInput, 'view' | 'firstBankId'>,
): ReportParams =>
  buildReportParams(def, {
    date: question.asOf,
    range: question.range,
    filters: questionFilters(def, question),
    view,
    firstBankId,
  });

/** The preset that the report's screen reads from the URL of `questionLink`. */
export const questionPreset = (def: ReportDef, question: ReportQuestion) =>
  ({
    period: question.period,
    ...question.range,
    date: hasParam(def, 'date') ? question.asOf : undefined,
    params: questionFilters(def, question),
  }) satisfies ReportPreset;

export function questionLink(def: ReportDef, question: ReportQuestion): string {
  const { params: filters, ...days } = questionPreset(def, question);
  return reportLink(def.id, { ...days, filters });
}
