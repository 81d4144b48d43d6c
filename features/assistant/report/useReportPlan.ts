import type { AssistantTurn } from '@/core/assistant/turn';
import type { ReportCalendar } from '../../reports/run/reportChoices';
import { useNewest } from '../answer/useAnswerCard';
import { useCardState } from '../answer/useCardState';
import { useLearning } from '../answer/useLearning';
import type { NameTarget } from '../names/resolveName';
import { type NameLists, useNameLists } from '../names/useNameLists';
import type { NameField } from './nameFields';
import { editQuestion, type QuestionEdit, questionEdited, type ReportQuestion } from './plannedQuestion';
import {
  choiceOf,
  fieldsToRead,
  missingParams,
  pickAlias,
  pickEnum,
  pickName,
  planReportAnswer,
  type ReportPlan,
} from './reportPlan';
import type { ReportRunArgs } from './reportRunSchema';
import type { ReportRunState } from './runForCard';

interface Held {
  /** Undefined until planning is done. Null if the report does not exist. */
  readonly plan: ReportPlan | null | undefined;
  /** The planned question before the user's changes. */
  readonly first: ReportQuestion | null;
  readonly lists: NameLists['lists'];
  readonly namesFailed: boolean;
  /** Whether the user has chosen a record for an unclear name or answered a question. */
  readonly picked: boolean;
  readonly run: { readonly key: string; readonly state: ReportRunState } | null;
}

const unplanned: Held = { plan: undefined, first: null, lists: {}, namesFailed: false, picked: false, run: null };

const failedRead = (): Partial<Held> => ({ namesFailed: true });

/**
 * Plans the answer to a question about a report, e.g. "sales of Anil this year": which report, period and records it
 * means, and which names the user still has to clarify. Includes the changes that the user makes on the card.
 * Planning waits for `calendar`, since the start of the financial year decides what "this year" means.
 */
export function useReportPlan(
  turn: AssistantTurn | null,
  index: number,
  args: ReportRunArgs | null,
  calendar: ReportCalendar | null,
) {
  const readNames = useNameLists();
  const { learnName, usual } = useLearning();
  const [{ plan, first, lists, namesFailed, picked, run }, cardState] = useCardState(turn, index, unplanned);

  async function makePlan(): Promise<Partial<Held>> {
    if (!args || !calendar || plan !== undefined) return {};
    const fields = fieldsToRead(args);
    const [names, askHabits, pickHabits] = await Promise.all([
      readNames(fields),
      args.ask ? [] : usual('ask'),
      fields.includes('party') ? usual('party_pick') : [],
    ]);
    const newPlan = planReportAnswer(args, { ...calendar, ...names, askHabits, pickHabits });
    return { plan: newPlan, first: newPlan?.question ?? null, lists: names.lists, namesFailed: false };
  }
  useNewest(turn && calendar ? turn.id : null, () => makePlan().catch(failedRead), cardState.set);

  // Loads further lists of names if the user changes to a report that requires another kind of name.
  const missing = plan ? missingParams(plan.question, plan.choices) : [];
  const unread = missing.flatMap((each) => (each.kind === 'name' && !lists[each.field] ? [each.field] : []));
  useNewest(
    unread.length > 0 ? `${turn?.id} ${unread}` : null,
    () => readNames(unread).then((names) => ({ lists: { ...lists, ...names.lists }, namesFailed: false }), failedRead),
    cardState.set,
  );

  /** Changes the latest plan, since a second tap may come before the next render. */
  function change(next: (plan: ReportPlan) => Partial<Held>) {
    const { plan } = cardState.get();
    if (plan) cardState.set(next(plan));
  }

  return {
    plan,
    missing,
    lists,
    namesFailed,
    run,
    edited: !!plan && !!first && (picked || questionEdited(first, plan.question)),
    isPlanned: () => !!cardState.get().plan,
    keepRun: (key: string, state: ReportRunState) => cardState.set({ run: { key, state } }),
    forget: () => cardState.set(unplanned),
    /** Chooses the record that an unclear name means. If `id` is null, the name is left out of the question. */
    pickChoice: (field: NameField, id: string | null) =>
      change((plan) => {
        const choice = choiceOf(plan, field);
        if (!choice) return {};
        const candidate = choice.candidates.find((each) => each.id === id) ?? null;
        if (candidate) learnName(pickAlias(plan, field, candidate.id));
        return { plan: pickName(plan, field, candidate), picked: picked || candidate !== null };
      }),
    answerParam: (param: string, id: string) =>
      change((plan) => {
        const unanswered = missing.find((each) => each.param === param);
        if (!unanswered) return {};
        if (unanswered.kind === 'enum') return { plan: pickEnum(plan, param, id), picked: true };
        const record = lists[unanswered.field]?.find((each) => each.id === id);
        return { plan: record ? pickName(plan, unanswered.field, record) : plan, picked: true };
      }),
    edit: (edit: QuestionEdit) =>
      change((plan) => (calendar ? { plan: { ...plan, question: editQuestion(plan.question, edit, calendar) } } : {})),
    // Removes the former party first. Otherwise `pickName` would store the new party under the words that the user said
    // for the former one.
    setParty: (party: NameTarget | null) =>
      change((plan) => ({ plan: pickName(pickName(plan, 'party', null), 'party', party) })),
  };
}
