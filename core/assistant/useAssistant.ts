/*
 * Gives a screen its own assistant store and the model that its components read. The store is
 * created once and reaches the API and the platform through callbacks; its state comes back
 * through `useStore` and is merged with the question field's text and a fixed set of actions.
 * Values that change between renders reach the once-created functions through a ref.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { v7 } from 'uuid';
import { useStore } from 'zustand';
import { Perm } from '@/domain/company/permissions';
import { useApi, useLocale, usePlatform } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { useCan } from '../company/permissions';
import { type AssistantState, type AssistantStore, createAssistantStore } from './assistantStore';
import type { AssistantIntent } from './turn';

type FromStore = 'status' | 'trouble' | 'turn' | 'cards' | 'clarifyText' | 'thread' | 'creditsLeft';

/** A new object each time the state changes. Its functions stay the same. */
export interface AssistantModel
  extends Pick<AssistantState, FromStore | 'updateCard' | 'endCard' | 'closeAnswers' | 'finish'> {
  readonly store: AssistantStore;
  readonly visible: boolean;
  readonly intents: readonly AssistantIntent[];
  /** The text in the question field. */
  readonly text: string;
  readonly setText: (text: string) => void;
  /**
   * Asks the question `text`. Without `text`, asks the text in the question field, and keeps that text in the field.
   */
  readonly ask: (text?: string) => Promise<void>;
  /** Closes the turn without reporting an outcome. The next question continues the same conversation. */
  readonly askMore: () => void;
}

/**
 * One shared array keeps `intents` identical while there is no turn; a new one each time would
 * look like a change to hooks that depend on it.
 */
const noIntents: readonly AssistantIntent[] = [];

export function useAssistant({ screen }: { readonly screen: string }): AssistantModel {
  const api = useApi();
  const platform = usePlatform();
  const lang = useLocale();
  const { companyId } = useCompanyData();
  const allowed = useCan(Perm.assistantUse);
  const [text, setText] = useState('');
  // Rewritten on each render, since the functions below are created once and would otherwise keep
  // the first render's screen, language and text.
  const latest = useRef({ screen, lang, text });
  latest.current = { screen, lang, text };

  const [store] = useState(() =>
    createAssistantStore({
      async openSession() {
        const { screen, lang } = latest.current;
        const session = await api.openAiSession(companyId, { screen, lang });
        return { ...session, gatewayUrl: platform.rewriteDevUrl?.(session.gatewayUrl) ?? session.gatewayUrl };
      },
      fetch: (url, init) => platform.fetch(url, init),
      newId: () => v7(),
    }),
  );

  useEffect(
    () => () => {
      // `clear` alone closes the turn without reporting an outcome, so `closeAnswers` has to run
      // first.
      store.getState().closeAnswers();
      store.getState().clear();
    },
    [store],
  );

  const actions = useMemo(() => {
    const { ask, clear, closeAnswers, endCard, finish, updateCard } = store.getState();
    const clearingText =
      <Args extends unknown[], Result>(action: (...args: Args) => Result) =>
      (...args: Args) => {
        // The field is emptied without waiting for a promise that the action may return.
        const result = action(...args);
        setText('');
        return result;
      };
    return {
      updateCard,
      endCard,
      setText,
      // The default applies only to undefined: `ask('')` passes on an empty question, not the
      // field's text.
      ask: (question = latest.current.text) => ask(question),
      closeAnswers: clearingText(closeAnswers),
      finish: clearingText(finish),
      askMore: clearingText(clear),
    };
  }, [store]);

  const state = useStore(store);
  return useMemo(() => {
    const { status, trouble, turn, cards, clarifyText, thread, creditsLeft } = state;
    // `assistantErrorStatus` turns a 403 into `hidden`, so the permission alone does not make the
    // assistant visible.
    const visible = allowed && status !== 'hidden';
    const intents = turn?.intents ?? noIntents;
    return {
      store,
      visible,
      status,
      trouble,
      turn,
      cards,
      clarifyText,
      thread,
      creditsLeft,
      intents,
      text,
      ...actions,
    };
  }, [store, state, allowed, text, actions]);
}
