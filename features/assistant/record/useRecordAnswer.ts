/*
 * Runs one record card from intent to result. The names are read first and a plan is made; then
 * the first open question is shown until none is left, and only then is the record loaded. The
 * plan, the names and the loaded result are held in the card's state, while the question, card and
 * error are derived from them on each render. Permission is checked before anything is asked or
 * loaded. Opening, dropping or asking more ends by clearing the held state.
 */
import { useMemo, useState } from 'react';
import type { CardReason } from '@/core/assistant/turn';
import type { AssistantModel } from '@/core/assistant/useAssistant';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { type T, useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { usePartySettings } from '../../parties/partySettings';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useShell } from '../../shell/useShell';
import { type AnswerOptions, type AnswerPlace, argsFor, useCardUpdates, useNewest } from '../answer/useAnswerCard';
import { useCardState } from '../answer/useCardState';
import { useLearning } from '../answer/useLearning';
import { recordOpenCapability } from '../billingCapabilities';
import type { NameTarget } from '../names/resolveName';
import { useNameLists } from '../names/useNameLists';
import { loadRecordCard } from './cards/loadRecordCard';
import type { RecordCard, RecordLoadContext, RecordLoadResult } from './cards/recordCard';
import { RECORD_OPEN, type RecordOpenArgs, recordNameKind } from './recordOpenSchema';
import {
  pendingChoice,
  pickRecordDocType,
  pickRecordName,
  pickRecordScreen,
  planRecord,
  type RecordPlan,
  type RecordTarget,
  recordIntent,
  recordPickAlias,
  requiredName,
} from './recordPlan';
import { type RecordQuestionView, recordQuestionView } from './recordQuestionView';
import { isInReach, type RecordReach, recordReach } from './recordReach';

export interface RecordAnswerModel {
  readonly unsupported: boolean;
  readonly heard: string;
  readonly question: RecordQuestionView | null;
  readonly search: string;
  readonly setSearch: (text: string) => void;
  /**
   * Sets the record that the name means. If `id` is null, the name is left out, or asked for again if it is required.
   */
  readonly pickName: (id: string | null) => void;
  readonly answer: (id: string) => void;
  readonly card: RecordCard | null;
  readonly loading: boolean;
  readonly error: string | null;
  readonly open: () => void;
  readonly notThis: () => void;
  readonly askMore: () => void;
}

/**
 * What the card remembers between renders. `load` stores the key it was loaded for, so that a
 * result for an earlier target can be told apart.
 */
interface Held {
  readonly plan: RecordPlan | null;
  /** All records that a name in the question could mean, e.g. all parties. */
  readonly list: readonly NameTarget[];
  readonly namesFailed: boolean;
  readonly chosenDocId: string | null;
  readonly edited: boolean;
  readonly load: { readonly key: string; readonly result: RecordLoadResult } | null;
}

/**
 * Both the initial state and the one that `forget` returns to.
 */
const unplanned: Held = { plan: null, list: [], namesFailed: false, chosenDocId: null, edited: false, load: null };

const finalOf = (target: RecordTarget) => ({ capability: RECORD_OPEN, args: recordIntent(target) });

/**
 * Needs no query, since the label and path are already in the reach. Null if the screen is not
 * among those the member can open.
 */
function screenCard({ screen }: RecordTarget, { screens }: RecordReach, t: T): RecordLoadResult | null {
  const found = screens.find(({ id }) => id === screen);
  if (!found) return null;
  return { status: 'card', card: { title: t(found.label), subtitle: '', main: null, others: [], link: found.path } };
}

const spokenText = ({ title, main }: RecordCard, t: T) =>
  main ? t('record_spoken', { title, label: main.label, value: main.text }) : t('record_spokenOpen', { title });

/**
 * Only the first question counts: an unclear name gives "name_unclear", any other question
 * "missing_param". Choosing between several documents gives no reason, as the plan has no
 * questions by then.
 */
function reasonsOf(plan: RecordPlan | null): CardReason[] {
  if (!plan?.questions.length) return [];
  return [pendingChoice(plan) ? 'name_unclear' : 'missing_param'];
}

/** The card of a "record.open" intent. It asks for missing details, and then shows the record or screen. */
export function useRecordAnswer(
  assistant: AssistantModel,
  { intent, index }: AnswerPlace,
  { navigate }: AnswerOptions = {},
): RecordAnswerModel {
  const t = useT();
  const { db, companyId } = useCompanyData();
  const costView = useCan(Perm.costView);
  const { stock, godowns } = useSaleSettings();
  const { loaded, loyaltyOn, read: settings } = usePartySettings();
  const { nav } = useShell();
  const reach = useMemo(() => recordReach(nav, loyaltyOn), [nav, loyaltyOn]);
  const readNames = useNameLists();
  const { learnName } = useLearning();
  const [search, setSearch] = useState('');
  const { turn } = assistant;
  const [{ plan, list, namesFailed, chosenDocId, edited, load }, cardState] = useCardState(turn, index, unplanned);
  const args = useMemo(() => argsFor(recordOpenCapability, intent), [intent]);

  async function makePlan(args: RecordOpenArgs | null): Promise<Partial<Held>> {
    // A plan that is already held is kept. Planning again would discard the answers the user has
    // given.
    if (!args || plan) return {};
    const field = recordNameKind[args.kind];
    // Reads only the list that this kind of record needs; a screen needs none.
    const { lists, aliases } = await readNames(field ? [field] : []);
    const names = field ? { list: lists[field] ?? [], aliases: aliases[field] } : { list: [] };
    return { plan: planRecord(args, names), list: names.list, namesFailed: false };
  }
  // A failed read is stored as `namesFailed`, which `resultNow` turns into an error message.
  useNewest(turn?.id ?? null, () => makePlan(args).catch(() => ({ namesFailed: true })), cardState.set);

  // Stays null while any question is open, so nothing is loaded for a half-answered plan.
  const target = plan?.questions.length === 0 ? plan.target : null;
  // No questions for a record that the member may not see: their options could show names of parties and banks.
  const allowed = plan && loaded ? isInReach(plan.target, reach) : null;
  // Waits for the party settings, since they decide whether loyalty is in reach. If `allowed` is
  // null the question is still shown, because the user has yet to choose the screen or document
  // type.
  const asking = loaded && allowed !== false ? plan : null;
  const isScreen = target?.kind === 'screen';
  // Holds what the result depends on. When the user picks one of several documents, `chosenDocId`
  // changes the key, and the old list of options no longer counts as the result.
  const key = JSON.stringify([turn?.id, target, chosenDocId, costView, stock, godowns]);
  const get: RecordLoadContext['get'] = (query) => db.getAll(query.sql, query.params);
  // The key is null while a question is open, for a record out of reach, and for a screen, whose
  // card is built without a query.
  useNewest(
    target && allowed && !isScreen ? key : null,
    async () =>
      target && loadRecordCard({ get, companyId, today: todayIso(), costView, stock, godowns, t }, target, chosenDocId),
    (result) => cardState.set({ load: result && { key, result } }),
  );

  // The order of the checks matters. Failures and refusals come before the test for a target, so a
  // member without access to parties is refused at once, even if the name is still missing. Null
  // means that the card is waiting for an answer or for data.
  function resultNow(): RecordLoadResult | null {
    if (namesFailed || (plan && settings.error)) return { status: 'none', message: t('record_failed') };
    if (allowed === false) return { status: 'none', message: t('record_notAllowed') };
    if (!target || !allowed) return null;
    if (isScreen) return screenCard(target, reach, t);
    // A result stored under another key is ignored, which makes the card show as loading until the
    // new one arrives.
    return load?.key === key ? load.result : null;
  }
  const result = resultNow();
  const card = result?.status === 'card' ? result.card : null;
  const error = result?.status === 'none' ? result.message : null;
  const documents = result?.status === 'choose' ? result.options : null;
  const question = asking && recordQuestionView(asking, { list, search, reach, documents }, t);

  // `sentence` is undefined while there is neither a card, a question nor an error, and null when
  // there is nothing to say about a record.
  useCardUpdates(assistant, index, {
    final: target ? finalOf(target) : undefined,
    edited,
    sentence: !args || question || error ? null : card ? spokenText(card, t) : undefined,
    reasons: args ? reasonsOf(asking) : ['unsupported'],
    endReason: allowed === false ? 'not_allowed' : error ? 'not_found' : null,
  });

  // Does nothing unless the first question is about a name, so a repeated tap cannot answer the
  // question that follows.
  function pickName(id: string | null) {
    // Reads the latest state, since a second tap may come before the next render.
    const { plan } = cardState.get();
    const currentQuestion = plan?.questions[0];
    if (!plan || (currentQuestion?.kind !== 'choose' && currentQuestion?.kind !== 'name')) return;
    // An unclear name can only become one of its candidates, while a missing name can be any
    // record in the list.
    const found =
      (currentQuestion.kind === 'choose' ? currentQuestion.candidates : list).find((each) => each.id === id) ?? null;
    // An id that is not in the list is ignored. Only null means that the user skipped the name.
    if (id !== null && !found) return;
    // Must use the plan from before the pick, as the next one no longer holds the question with
    // the spoken name.
    if (found) learnName(recordPickAlias(plan, found.id));
    setSearch('');
    const next = pickRecordName(plan, found);
    // Skipping an unclear name for dues puts the name question first, since dues require one. For
    // a document without a type, the same skip leaves only the question about the type.
    const questions = [...(found ? [] : requiredName(plan.target.kind)), ...next.questions];
    cardState.set({ plan: { ...next, questions }, edited: edited || found !== null });
  }

  // The meaning of `id` depends on the first open question: a record, a document type or a screen.
  // With no question open, it is one of the documents that share the number. A document type
  // outside the reach is ignored, while a screen is checked by `isInReach` after it is stored.
  function answer(id: string) {
    if (!plan) return;
    const questionKind = plan.questions[0]?.kind;
    const docType = reach.docTypes.find((each) => each === id);
    if (questionKind === 'choose' || questionKind === 'name') pickName(id);
    else if (questionKind === 'docType' && docType)
      cardState.set({ plan: pickRecordDocType(plan, docType), edited: true });
    else if (questionKind === 'screen') cardState.set({ plan: pickRecordScreen(plan, id), edited: true });
    else if (documents) cardState.set({ chosenDocId: id, edited: true });
  }

  function forget() {
    cardState.set(unplanned);
    setSearch('');
  }

  return {
    unsupported: !args,
    heard: turn?.text ?? '',
    question,
    search,
    setSearch,
    pickName,
    answer,
    card,
    loading: target !== null && result === null,
    error,
    open() {
      // The latest state is read because a second tap can come before the next render. `forget`
      // has cleared the plan by then, so the card is not opened and ended twice.
      if (!card || !target || !cardState.get().plan) return;
      navigate?.(card.link);
      assistant.endCard(index, 'viewed', { final: finalOf(target), edited });
      forget();
    },
    notThis() {
      assistant.endCard(index, 'dropped');
      forget();
    },
    askMore() {
      assistant.askMore();
      forget();
    },
  };
}
