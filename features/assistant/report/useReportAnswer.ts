/*
 * Turns a `report.run` intent into what its card shows and does. The arguments go to
 * `useReportPlan`, which yields a question; once nothing is left to ask, the question becomes
 * parameters, `runForCard` gets the result and `reportCardView` builds the view. The result is
 * held in the plan's state under a key, so it counts only for the question that produced it. The
 * sentence for the assistant waits until the turn's other report cards have settled their figures.
 * Edits on the card change the plan, which sends the new question down the same path.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { useApi } from '@/core/app/accessors';
import type { CardEndReason, CardReason } from '@/core/assistant/turn';
import type { AssistantModel } from '@/core/assistant/useAssistant';
import { useCompanyData } from '@/core/company/companyContext';
import { type T, useT } from '@/core/messages/useT';
import { PartyRepository } from '@/data/parties/partyRepository';
import { usePartySettings } from '../../parties/partySettings';
import { useReportAccess } from '../../reports/home/reportAccess';
import { reportDef, reportDefs } from '../../reports/model/reportDefs';
import { isReportPeriod } from '../../reports/model/reportPeriods';
import { openingParams } from '../../reports/run/reportQuestion';
import { useReportSetting } from '../../reports/run/useReportSetting';
import { usePickSearch } from '../../shared/lists/usePickSearch';
import { type AnswerOptions, type AnswerPlace, argsFor, useCardUpdates, useNewest } from '../answer/useAnswerCard';
import { type Habit, useLearning } from '../answer/useLearning';
import { reportRunCapability } from '../billingCapabilities';
import { choicePrompt } from '../names/namePrompts';
import type { NameTarget } from '../names/resolveName';
import { questionIntent, questionLink, questionPreset, type ReportQuestion } from './plannedQuestion';
import { comparableFact, type ReportCardView, reportCardView } from './reportCardView';
import { habitAskKey } from './reportPlan';
import { paramPrompt } from './reportPrompts';
import { REPORT_RUN } from './reportRunSchema';
import { type ReportRunState, runForCard } from './runForCard';
import { useCardComparison } from './useCardComparison';
import { useReportPlan } from './useReportPlan';

export type ReportAnswerModel = ReturnType<typeof useReportAnswer>;

const OFFERED_PARTIES = 20;

const denied: ReportRunState = { status: 'failed', message: 'assistant_notAllowed' };

/**
 * Used for the running updates and for `endCard`, so both describe the question in the same form.
 */
const finalOf = (question: ReportQuestion) => ({ capability: REPORT_RUN, args: questionIntent(question) });

/**
 * The key of an ask is built together with its report, so the habit is kept per report. A question
 * without an ask or a party adds no habit for it.
 */
const habitsOf = ({ report, period, ask, names: { party } }: ReportQuestion): Habit[] => [
  { kind: 'report', key: report },
  { kind: 'period', key: period },
  ...(ask ? [{ kind: 'ask', key: habitAskKey(report, ask) } as const] : []),
  ...(party ? [{ kind: 'party_pick', key: party.id } as const] : []),
];

/**
 * Null while the run is idle, loading or done, and also when there is no run yet. A report that is
 * switched off ends as 'not_allowed', just like a missing right; other failures, except being
 * offline, end as 'report_failed'.
 */
function endReasonOf(run: ReportRunState | undefined): CardEndReason | null {
  if (run?.status !== 'failed') return null;
  if (run.message === 'assistant_reportOffline') return 'offline';
  return run.message === 'assistant_notAllowed' || run.message === 'assistant_reportOff'
    ? 'not_allowed'
    : 'report_failed';
}

/**
 * Null means that the view has no main figure to read out.
 */
function spokenText({ title, period, main, copyNote }: ReportCardView, t: T): string | null {
  if (!main) return null;
  const texts = { title, label: main.label, value: main.text };
  const sentence = period ? t('assistant_spoken', { ...texts, period }) : t('record_spoken', texts);
  // Also read aloud: a user who only listens would otherwise take a saved copy for current figures.
  return copyNote ? `${sentence}. ${copyNote}` : sentence;
}

/** The card of a "report.run" intent. It asks for missing details, runs the report and shows its main figures. */
export function useReportAnswer(
  assistant: AssistantModel,
  { intent, index }: AnswerPlace,
  { navigate }: AnswerOptions = {},
) {
  const t = useT();
  const api = useApi();
  const queryClient = useQueryClient();
  const { db, companyId } = useCompanyData();
  const { access } = useReportAccess();
  const { learnHabits } = useLearning();
  // Reads no bank accounts: if a report needs an account, the question already names it.
  const { setting, read } = useReportSetting(false);
  // Until the setting is read, the plan gets a null calendar and waits, and no report runs.
  // Otherwise the period could be worked out from the wrong financial year.
  const isSet = !read.isLoading && !read.error;
  const { turn } = assistant;
  const args = useMemo(() => argsFor(reportRunCapability, intent), [intent]);
  const planning = useReportPlan(turn, index, args, isSet ? setting : null);
  const { plan, edited } = planning;
  const [questionSearch, setQuestionSearch] = useState('');
  const [partySearch, setPartySearch] = useState<string | null>(null);
  const { pickable: status } = usePartySettings();
  const parties = usePickSearch(
    partySearch,
    (search) => PartyRepository.partiesQuery({ companyId, search, status, limit: OFFERED_PARTIES }),
    PartyRepository.mapParties,
  );

  // A null plan means that the report does not exist. An undefined plan is still being made and
  // must not count as unsupported.
  const unsupported = !args || plan === null;
  // Covers both reads that come before the run: the lists of names and the report setting. It
  // blocks `readyToRun`, so the card shows `error` instead of figures.
  const readFailed = !unsupported && (planning.namesFailed || Boolean(read.error));
  const question = plan?.question;
  const def = question ? reportDef(question.report) : null;
  const { allowed, ownOnly } = access(def);
  // No questions for a report that the member may not open: their options would show names of parties and banks.
  const choices = (allowed && plan?.choices) || [];
  // With both lists empty, a forbidden report is not `asking`. It therefore still gets
  // `readyToRun` and a card, which shows the `denied` state.
  const missing = allowed ? planning.missing : [];
  const asking = choices.length > 0 || missing.length > 0;

  // Builds the same parameters as the report's screen. Otherwise "View details" could show other figures.
  const readyToRun =
    def && question && !asking && !readFailed
      ? { def, question, params: openingParams(def, questionPreset(def, question), setting) }
      : null;
  // Holds what the result depends on. `ownOnly` is part of it, so a result fetched before the
  // member's role was limited no longer matches and the report runs again.
  const key = JSON.stringify([turn?.id, question, readyToRun?.params, ownOnly]);
  // A null key starts no run, which keeps forbidden reports from being requested. The result is
  // stored with the key of the render that asked for it. If the user changes the period meanwhile,
  // the late result does not match the new key and is not shown. `ranks` asks for up to 1000 rows
  // instead of one, for a ranking or for a report whose answer consists of rows.
  useNewest(
    readyToRun && allowed && isSet ? key : null,
    async () =>
      readyToRun &&
      runForCard(
        { api, queryClient, db, companyId },
        {
          report: readyToRun.def.id,
          params: readyToRun.params,
          ranks: readyToRun.question.top !== null || readyToRun.def.answer_rows === true,
          ownOnly,
        },
      ),
    (state) => state && planning.keepRun(key, state),
  );
  // Access is checked before the stored run, so figures already held disappear as soon as the
  // member loses the right to the report.
  const run: ReportRunState = !allowed
    ? denied
    : planning.run?.key === key
      ? planning.run.state
      : { status: 'loading' };
  const ready = readyToRun && { ...readyToRun, run, costView: setting.costView };
  const card =
    ready &&
    reportCardView(
      ready,
      reportDefs.filter((each) => access(each).allowed),
      t,
    );

  const hasNoAnswer = unsupported || asking || readFailed;
  // Null says that this card will have no figure to compare, undefined that it is not known yet.
  // The difference matters because `allDecided` stays false while any open report card of the turn
  // is undefined. A card that waits for the user's answer passes null, so it does not hold up the
  // others.
  const { compare, allDecided } = useCardComparison(
    assistant,
    index,
    hasNoAnswer ? null : ready ? comparableFact(ready, t) : undefined,
  );
  // Undefined while the card is loading or not there yet, null if there is nothing to say.
  const ownSentence = hasNoAnswer ? null : card && !card.loading ? spokenText(card, t) : undefined;
  const reasons: CardReason[] = [];
  if (unsupported) reasons.push('unsupported');
  if (choices.length > 0) reasons.push('name_unclear');
  if (missing.length > 0) reasons.push('missing_param');
  // The sentence is held back until all facts are decided, because a later figure could still
  // change the comparison. The card that hosts the comparison says it first and then its own
  // figure; the others say only their own. If both parts are empty, the sentence is null, which
  // differs from the undefined of a card still waiting.
  useCardUpdates(assistant, index, {
    final: question && finalOf(question),
    edited,
    sentence:
      ownSentence === undefined || !allDecided
        ? undefined
        : [compare?.sentence, ownSentence].filter(Boolean).join(' ') || null,
    reasons,
    endReason: readFailed ? 'report_failed' : endReasonOf(ready?.run),
  });

  return {
    unsupported,
    heard: turn?.text ?? '',
    /**
     * Set if the device could not read the data that the question needs. If the report itself fails, `card` has the
     * error.
     */
    error: readFailed ? t('record_failed') : null,
    choices: choices.map((choice) => ({ field: choice.field, ...choicePrompt(choice, t) })),
    questions: missing.map((each) => paramPrompt(def, each, planning.lists, questionSearch, t)),
    card,
    compare,
    questionSearch,
    setQuestionSearch,
    /** Null while the list of parties is closed. No query runs then. */
    partySearch,
    setPartySearch,
    partyRows: parties.data,
    partyRead: parties,
    pickChoice: planning.pickChoice,
    // Clears the search text, so that the next question does not open with its options filtered by
    // the old one.
    answerQuestion(param: string, id: string) {
      planning.answerParam(param, id);
      setQuestionSearch('');
    },
    setReport: (report: string) => planning.edit({ report }),
    // An id that is not a known period gives an empty edit instead of reaching the plan.
    setPeriod: (period: string) => planning.edit(isReportPeriod(period) ? { period } : {}),
    setAsk: (ask: string) => planning.edit({ ask: ask || null }),
    setParty(party: NameTarget | null) {
      planning.setParty(party);
      setPartySearch(null);
    },
    // `isPlanned` reads the latest state, not that of this render. Since `forget` clears the plan
    // at the end, a second tap before the next render stops at the first line and neither learns
    // the habits twice nor ends the card twice. `forget` must stay last for the same reason that
    // the question is needed by the steps before it.
    viewDetails() {
      if (!question || !def || !planning.isPlanned()) return;
      learnHabits(habitsOf(question));
      navigate?.(questionLink(def, question));
      assistant.endCard(index, 'viewed', { final: finalOf(question), edited });
      planning.forget();
    },
    // Learns no habits and passes no final question, since the user rejected the answer.
    notThis() {
      assistant.endCard(index, 'dropped');
      planning.forget();
    },
    askMore() {
      assistant.askMore();
      planning.forget();
    },
  };
}
