import { createStore, type StoreApi } from 'zustand/vanilla';
import type { AiSession } from '../api/assistant';
import type { PlatformFetch } from '../device/platform';
import { answersOutcome, patchedCard } from './cards';
import { type AssistantTrouble, assistantErrorStatus, assistantTrouble, callGateway, isRenewable } from './gateway';
import {
  type AnswerCard,
  type AssistantIntent,
  type AssistantStatus,
  type AssistantTurn,
  type CardPatch,
  type OutcomeKind,
  readIntents,
  type ThreadMessage,
  type TurnReply,
} from './turn';

interface AssistantStoreOptions {
  readonly openSession: () => Promise<AiSession>;
  readonly fetch: PlatformFetch;
  readonly newId: () => string;
  readonly now?: () => number;
  /** How many earlier turns are sent with a question. Two messages count as one turn. */
  readonly threadCap?: number;
}

export interface AssistantState {
  readonly status: AssistantStatus;
  readonly trouble: AssistantTrouble | null;
  readonly turn: AssistantTurn | null;
  /** One for each intent of the turn, in the same order. */
  readonly cards: readonly AnswerCard[];
  readonly clarifyText: string | null;
  readonly thread: readonly ThreadMessage[];
  /** In units of 1/100,000 credit. */
  readonly creditsLeft: number | null;

  readonly ask: (text: string) => Promise<void>;
  /** Ends the turn. The outcome is reported to the gateway only if the turn had intents. */
  readonly finish: (
    outcome: OutcomeKind,
    finalIntents?: readonly AssistantIntent[],
    reasons?: readonly string[],
  ) => Promise<void>;
  /** Does nothing if the patch changes nothing, so it can be called in each render. */
  readonly updateCard: (index: number, patch: CardPatch) => void;
  /** Ending the last open card also ends the turn. */
  readonly endCard: (index: number, status: 'viewed' | 'dropped', patch?: CardPatch) => void;
  readonly closeAnswers: () => void;
  /** Removes the turn without reporting an outcome. The conversation goes on. */
  readonly clear: () => void;

  /** Resolves to a session that stays valid long enough for a question. Opens a new session if necessary. */
  readonly session: () => Promise<AiSession>;
  readonly dropSession: () => void;
  readonly history: () => readonly ThreadMessage[];
  readonly thinking: () => void;
  /** Shows a reply that did not come from `ask`, e.g. to a spoken question. */
  readonly answer: (
    turnId: string,
    text: string,
    reply: TurnReply | null | undefined,
    session: AiSession,
    source?: AssistantTurn['source'],
  ) => void;
  readonly fail: (error: unknown) => void;
}

export type AssistantStore = StoreApi<AssistantState>;

type ClosableSession = AiSession & { closed: boolean };

/** A session with less time left is not used for a new question, because it could expire before the answer arrives. */
const SESSION_MARGIN_MS = 15_000;

export function createAssistantStore(options: AssistantStoreOptions): AssistantStore {
  const { openSession, fetch, newId, now = Date.now, threadCap = 5 } = options;
  let currentSession: ClosableSession | null = null;
  let opening: Promise<ClosableSession> | null = null;
  /** The session of the displayed turn. The next question may have opened another session already. */
  let turnSession: ClosableSession | null = null;
  /** Changes with each new question or cancellation, so that an outdated reply is ignored. */
  let request = 0;

  return createStore<AssistantState>((set, get) => {
    const unlessHidden = (status: AssistantStatus) => (get().status === 'hidden' ? 'hidden' : status);
    const reset = () => set({ status: unlessHidden('idle'), turn: null, cards: [], clarifyText: null });
    const showFailure = (error: unknown, typed: boolean) =>
      set({ status: assistantErrorStatus(error), trouble: assistantTrouble(error, typed), turn: null, cards: [] });

    function takeCredits(reply: TurnReply | null | undefined) {
      if (typeof reply?.credits_left === 'number') set({ creditsLeft: reply.credits_left });
    }

    async function open() {
      const opened = { ...(await openSession()), closed: false };
      currentSession = opened;
      set({ thread: [], creditsLeft: opened.creditsLeftUnits });
      return opened;
    }

    async function session(): Promise<ClosableSession> {
      if (currentSession && !currentSession.closed && Date.parse(currentSession.expiresAt) - SESSION_MARGIN_MS > now())
        return currentSession;
      // Only one session is opened at a time. A second one would clear the conversation of the first.
      opening ??= open().finally(() => {
        opening = null;
      });
      return opening;
    }

    async function send(turnId: string, text: string) {
      const usedSession = await session();
      return {
        usedSession,
        reply: await callGateway(fetch, usedSession, '/v1/turn', { turn_id: turnId, text, history: get().thread }),
      };
    }

    function apply(
      question: Omit<AssistantTurn, 'level' | 'intents'>,
      reply: TurnReply | null | undefined,
      usedSession: ClosableSession,
    ) {
      turnSession = usedSession;
      const intents = readIntents(reply?.intents);
      const clarifyText = (typeof reply?.clarify_text === 'string' && reply.clarify_text) || null;
      const content = intents.length > 0 ? JSON.stringify(intents) : clarifyText;
      const thread: ThreadMessage[] = [...get().thread, { role: 'user', content: question.text }];
      if (content) thread.push({ role: 'assistant', content });
      set({
        trouble: null,
        status: intents.length > 0 ? 'answer' : clarifyText ? 'clarify' : 'error',
        turn: { ...question, level: typeof reply?.level === 'string' ? reply.level : '', intents },
        cards: intents.map((intent) => ({ intent, final: intent, edited: false, status: 'open' })),
        thread: thread.slice(-2 * threadCap),
        clarifyText,
      });
      takeCredits(reply);
    }

    function finishWithCards(manner?: 'closed') {
      const { outcome, finalIntents, reasons } = answersOutcome(get().cards, manner);
      void get().finish(outcome, finalIntents, reasons);
    }

    function replaceOpenCard(index: number, change: (card: AnswerCard) => AnswerCard): boolean {
      const { cards } = get();
      const card = cards[index];
      if (card?.status !== 'open') return false;
      const next = change(card);
      if (next !== card) set({ cards: cards.map((each) => (each === card ? next : each)) });
      return true;
    }

    return {
      status: 'idle',
      trouble: null,
      turn: null,
      cards: [],
      clarifyText: null,
      thread: [],
      creditsLeft: null,

      async ask(typed) {
        const text = typed.trim();
        if (!text || get().status === 'hidden' || get().status === 'thinking') return;
        get().thinking();
        const ownRequest = request;
        const id = newId();
        try {
          const { usedSession, reply } = await send(id, text).catch((error) => {
            // A question that was cancelled during the request is not repeated, because its reply would be ignored.
            if (!isRenewable(error) || request !== ownRequest) throw error;
            currentSession = null;
            return send(id, text);
          });
          if (request === ownRequest) apply({ id, text, source: 'text' }, reply, usedSession);
        } catch (error) {
          if (request === ownRequest) showFailure(error, true);
        }
      },

      async finish(outcome, finalIntents, reasons = []) {
        const { turn } = get();
        const usedSession = turnSession;
        reset();
        if (!turn?.intents.length || !usedSession || usedSession.closed) return;
        // Must be set before the request is sent, so that a question asked meanwhile opens a new session. The gateway
        // refuses questions in a closed session.
        usedSession.closed = true;
        const body = {
          turn_id: turn.id,
          outcome,
          ...(finalIntents && { final_intents: finalIntents.map(({ capability, args }) => ({ capability, args })) }),
          ...(reasons.length > 0 && { reasons: [...new Set(reasons)] }),
        };
        // An error is ignored: the user does not need the response to this request.
        takeCredits(await callGateway(fetch, usedSession, '/v1/outcome', body).catch(() => null));
      },

      updateCard: (index, patch) => void replaceOpenCard(index, (card) => patchedCard(card, patch)),

      endCard(index, status, patch) {
        if (!replaceOpenCard(index, (card) => ({ ...card, ...patch, status }))) return;
        if (!get().cards.some((card) => card.status === 'open')) finishWithCards();
      },

      closeAnswers() {
        if (get().turn) finishWithCards('closed');
      },

      clear() {
        request += 1;
        reset();
      },

      session,

      dropSession() {
        currentSession = null;
      },

      history: () => get().thread,

      thinking() {
        request += 1;
        if (get().status !== 'hidden') set({ status: 'thinking', trouble: null, clarifyText: null });
      },

      answer(id, text, reply, usedSession, source = 'voice') {
        request += 1;
        apply(
          { id, text, source },
          reply,
          currentSession?.token === usedSession.token ? currentSession : { ...usedSession, closed: false },
        );
      },

      fail(error) {
        request += 1;
        showFailure(error, false);
      },
    };
  });
}
