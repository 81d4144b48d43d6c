import { rankColumns } from '@/domain/reports/rankColumns';
import { reportCatalogue, reportsById } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import { optionsOf, type Period, togglesOf } from './lexicon';
import type { NameField, QuestionName } from './names';
import { type Intent, type QuestionParts, Topics } from './questionParts';
import {
  leadingFigures,
  leadingPeriods,
  narrowedSubjects,
  otherIds,
  type ReportSubject,
  rankedSubjects,
  statusFigures,
  summedSubjects,
} from './reportSubjects';
import type { Topic } from './wordTable';

/** Questions may also name a report by its id. */
const byId = reportCatalogue.reports.map(({ id }): ReportSubject => ({ when: [id], report: id }));

/** The kinds of record that a name can mean if the question does not say, the most likely first. */
const likelyFields: readonly NameField[] = ['party', 'item', 'bank', 'category', 'party_group'];

function namesFor(def: ReportDef, names: readonly QuestionName[]) {
  const takes = (field: NameField) => def.params.some(({ type }) => type === field);
  const needs = (field: NameField) => def.params.some(({ type, required }) => type === field && required);
  const filled: Partial<Record<NameField, { text: string }>> = {};
  for (const { text, field: givenField, anchored } of names) {
    // The question must mark a name, e.g. with "for" before it, unless the report requires a record of that kind.
    // Otherwise "online sales" would be read as the sales to a party called "online".
    const field =
      givenField === 'user' && !takes('user') ? 'party' : (givenField ?? likelyFields.find(anchored ? takes : needs));
    if (!field || !takes(field) || filled[field]) return null;
    filled[field] = { text };
  }
  return filled;
}

const among = (ids: readonly string[]) => (topic: string) =>
  [topic, ...(otherIds[topic as Topic] ?? [])].find((id) => ids.includes(id));

function ranking(def: ReportDef, subject: ReportSubject, topics: Topics) {
  const most = topics.take('most');
  const least = !most && topics.take('least');
  topics.take('who');
  const columns = rankColumns(def);
  const by =
    subject.by ??
    topics.takeAs(among(columns)) ??
    [leadingFigures[def.id], 'total', 'amount'].find((id) => id && columns.includes(id));
  if (!by) return null;
  // The shop's own debts are negative balances, so its largest debt is the lowest balance.
  const ascending = subject.status === 'payable' ? !least : least;
  // "Who owes me money" and "who owes least" list only parties that owe money.
  const status = subject.status ?? (!most && subject.when.includes('owed') ? 'receivable' : undefined);
  return { status, top: { by, order: ascending ? 'asc' : undefined } };
}

function figure(def: ReportDef, subject: ReportSubject, topics: Topics, status = '') {
  const figures = def.summary.map(({ id }) => id);
  const total = topics.has('total') && figures.includes('total') ? 'total' : undefined;
  const ofStatus = statusFigures[status]?.find((id) => figures.includes(id));
  return subject.ask ?? topics.takeAs(among(figures)) ?? ofStatus ?? leadingFigures[def.id] ?? total;
}

const namesOneParty = ({ names: [name, another] }: QuestionParts) =>
  name !== undefined && !another && (name.field ?? 'party') === 'party';

/**
 * Whether a report can answer for a period. A report without dates shows today's figures, which also answer questions
 * about "this month".
 */
const canShow = (def: ReportDef, period: Period) =>
  period === 'today' || period === 'month' || def.params.some(({ type }) => type === 'date');

function argsBy(subject: ReportSubject, parts: QuestionParts, ranked: boolean) {
  const def = reportsById.get(subject.report);
  const topics = new Topics(parts);
  if ((subject.undated && parts.periods.length > 0) || (subject.ofParty && !namesOneParty(parts))) return null;
  if (!def || !topics.takeAll(subject.when) || !parts.periods.every((period) => canShow(def, period))) return null;
  topics.take('report', ...(subject.also ?? []));

  const names = namesFor(def, parts.names);
  const rank = ranked ? ranking(def, subject, topics) : undefined;
  if (!names || rank === null) return null;
  const isOpen = optionsOf(def).includes('open') && topics.has('open') && !parts.topics.includes('report');
  const status = rank?.status ?? (isOpen ? 'open' : subject.status) ?? topics.takeAs(among(optionsOf(def)));
  const toggles = togglesOf(def).filter((id) => topics.takeAll([id]));
  const ask = ranked ? undefined : figure(def, subject, topics, status);
  if (!topics.allTaken) return null;
  return {
    report: def.id,
    ...names,
    status,
    toggles: toggles.length > 0 ? Object.fromEntries(toggles.map((id) => [id, true])) : undefined,
    ask,
    top: rank?.top,
  };
}

/** "Who owes me money" asks for names, and so for a ranking; "how much am I owed" asks for a sum. */
const asksWhoOwes = ({ topics, names }: QuestionParts) =>
  names.length === 0 && topics.includes('who') && (topics.includes('owed') || topics.includes('payable'));

/** Reads a question that a report answers. Gives one intent for each period in the question. */
export function reportIntents(parts: QuestionParts): Intent[] | null {
  if (parts.number) return null;
  const ranked = parts.topics.includes('most') || parts.topics.includes('least') || asksWhoOwes(parts);
  const narrowed = parts.names.some(({ field }) => field === 'item' || field === 'category') ? narrowedSubjects : [];
  const subjects = ranked ? [...rankedSubjects, ...byId] : [...summedSubjects, ...narrowed, ...byId];
  const args = subjects.map((subject) => argsBy(subject, parts, ranked)).find(Boolean);
  if (!args) return null;
  const { report, ...rest } = args;
  const periods: readonly Period[] = parts.periods.length > 0 ? parts.periods : [leadingPeriods[report] ?? 'month'];
  return periods.map((period) => ({ capability: 'report.run', args: { report, period, ...rest } }));
}
