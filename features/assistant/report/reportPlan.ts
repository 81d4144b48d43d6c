import type { AliasPick } from '@/data/assistant/aiRepository';
import type { ReportDef } from '@/domain/reports/reportDef';
import { reportDef } from '../../reports/model/reportDefs';
import { type ReportPeriod, type ReportRange, reportPeriodBounds } from '../../reports/model/reportPeriods';
import type { ReportCalendar } from '../../reports/run/reportChoices';
import type { NameTarget } from '../names/resolveName';
import { aliasOfPick, type ChosenName, chosenName, type NameChoice, settleName } from '../names/settleName';
import type { NameLists } from '../names/useNameLists';
import { fitReportIntent } from './fitReportIntent';
import { type NameField, nameFieldOf, nameFields, nameParamOf } from './nameFields';
import { asOfDay, type ReportQuestion } from './plannedQuestion';
import { paramsOfType, type ReportRunArgs } from './reportRunSchema';

export interface ReportPlan {
  readonly question: ReportQuestion;
  /** The names that the user still has to clarify, at most one for each field. */
  readonly choices: readonly NameChoice[];
}

export type MissingParam =
  | { readonly kind: 'enum'; readonly param: string; readonly options: readonly string[] }
  | { readonly kind: 'name'; readonly param: string; readonly field: NameField };

export interface PlanningInputs extends NameLists, ReportCalendar {
  /**
   * The figures that the user has asked for before, as keys made by `habitAskKey`. Those asked for often and recently
   * come first.
   */
  readonly askHabits: readonly string[];
  /** Ids of the parties that the user has asked about before. Those asked about often and recently come first. */
  readonly pickHabits: readonly string[];
}

export const habitAskKey = (report: string, metric: string): string => `${report}:${metric}`;

export const usualAsk = (def: ReportDef, askHabits: readonly string[]): string | null =>
  askHabits.flatMap((key) => def.summary.filter(({ id }) => habitAskKey(def.id, id) === key))[0]?.id ?? null;

export function periodOf(
  { period }: ReportRunArgs,
  today: string,
  fyStartMonth: number,
): { period: ReportPeriod; range: ReportRange } {
  if (typeof period !== 'string') return { period: 'custom', range: period };
  return { period, range: reportPeriodBounds(period, today, fyStartMonth) ?? { from: today, to: today } };
}

/**
 * The fields for which planning needs a list of names: those in the question, those that the report requires, and
 * parties if a user's name could also mean a party.
 */
export function fieldsToRead(args: ReportRunArgs): NameField[] {
  const def = reportDef(args.report);
  const required = def?.params.flatMap((param) => (param.required && nameFieldOf(param)) || []) ?? [];
  const mayBeParty = args.user && def && nameParamOf(def, 'party') ? (['party'] as const) : [];
  return [...new Set([...nameFields.filter((field) => args[field]), ...required, ...mayBeParty])];
}

function inOrderOfHabit(choice: NameChoice, pickHabits: readonly string[]): NameChoice {
  const place = ({ id }: NameTarget) => (pickHabits.includes(id) ? pickHabits.indexOf(id) : pickHabits.length);
  return { ...choice, candidates: [...choice.candidates].sort((a, b) => place(a) - place(b)) };
}

function settleNames(def: ReportDef, args: ReportRunArgs, { lists, aliases, pickHabits }: PlanningInputs) {
  const names: Partial<Record<NameField, ChosenName>> = {};
  const choices: NameChoice[] = [];
  const settle = (field: NameField, text: string) => ({
    field,
    ...settleName(field, text, lists[field], aliases[field]),
  });
  for (const argField of nameFields) {
    const text = args[argField]?.text;
    if (text === undefined) continue;
    const resolved = settle(argField, text);
    // A name in the field `user` that matches no member probably means a party.
    const isParty =
      argField === 'user' &&
      resolved.choice?.status === 'none' &&
      !args.party &&
      lists.party &&
      nameParamOf(def, 'party');
    const { field, name, choice } = isParty ? settle('party', text) : resolved;
    if (name) names[field] = name;
    if (choice) choices.push(field === 'party' ? inOrderOfHabit(choice, pickHabits) : choice);
  }
  return { names, choices };
}

export function planReportAnswer(proposed: ReportRunArgs, inputs: PlanningInputs): ReportPlan | null {
  const args = fitReportIntent(proposed).intent;
  const def = reportDef(args.report);
  if (!def) return null;
  const { period, range } = periodOf(args, inputs.today, inputs.fyStartMonth);
  const { names, choices } = settleNames(def, args, inputs);
  const { status, toggles = {}, top } = args;
  const statusParam = status && paramsOfType(def, 'enum').find(({ options }) => options?.includes(status));
  const ask = args.ask ?? usualAsk(def, inputs.askHabits);
  const question: ReportQuestion = {
    report: def.id,
    period,
    range,
    asOf: asOfDay(range, inputs.today),
    names,
    enums: statusParam ? { [statusParam.id]: status } : {},
    toggles: Object.keys(toggles).filter((id) => toggles[id]),
    ask,
    askVia: args.ask ? 'said' : ask ? 'habit' : null,
    top: top ? { by: top.by, order: top.order ?? 'desc' } : null,
  };
  // Fills a required name if there is only one record, e.g. a single bank account.
  return missingParams(question, choices).reduce<ReportPlan>(
    (plan, missing) => {
      if (missing.kind !== 'name') return plan;
      const [only, another] = inputs.lists[missing.field] ?? [];
      return only && !another ? pickName(plan, missing.field, only) : plan;
    },
    { question, choices },
  );
}

/** The required parameters that have no value yet, except for the names in `choices`. */
export function missingParams(
  { report, enums, names }: ReportQuestion,
  choices: readonly NameChoice[] = [],
): MissingParam[] {
  return (reportDef(report)?.params ?? []).flatMap((def): MissingParam[] => {
    const { id: param, type, required, options = [] } = def;
    if (!required) return [];
    if (type === 'enum') return enums[param] ? [] : [{ kind: 'enum', param, options }];
    const field = nameFieldOf(def);
    return field && !names[field] && !choices.some((choice) => choice.field === field)
      ? [{ kind: 'name', param, field }]
      : [];
  });
}

export const choiceOf = ({ choices }: ReportPlan, field: NameField) => choices.find((choice) => choice.field === field);

/** Sets the record that a name means. If `picked` is null, the name is left out of the question. */
export function pickName(plan: ReportPlan, field: NameField, picked: NameTarget | null): ReportPlan {
  const { [field]: former, ...others } = plan.question.names;
  const text = choiceOf(plan, field)?.text ?? former?.text;
  return {
    question: { ...plan.question, names: picked ? { ...others, [field]: chosenName(picked, text) } : others },
    choices: plan.choices.filter((choice) => choice.field !== field),
  };
}

export const pickAlias = (plan: ReportPlan, field: NameField, candidateId: string): AliasPick | null =>
  aliasOfPick(choiceOf(plan, field), candidateId);

export const pickEnum = ({ question, choices }: ReportPlan, param: string, option: string): ReportPlan => ({
  question: { ...question, enums: { ...question.enums, [param]: option } },
  choices,
});
