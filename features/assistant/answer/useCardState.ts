import { useMemo } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import type { AssistantTurn } from '@/core/assistant/turn';

const keptByTurn = new WeakMap<AssistantTurn, Map<number, unknown>>();

function cardStore<State>(turn: AssistantTurn | null, index: number, initial: State): StoreApi<State> {
  const cards = (turn && keptByTurn.get(turn)) ?? new Map<number, unknown>();
  if (turn) keptByTurn.set(turn, cards);
  const store = (cards.get(index) as StoreApi<State> | undefined) ?? createStore(() => initial);
  cards.set(index, store);
  return store;
}

/** State of one card, e.g. the user's answers. It is kept while the card is unmounted, e.g. in a closed sheet. */
export function useCardState<State>(turn: AssistantTurn | null, index: number, initial: State) {
  const store = useMemo(() => cardStore(turn, index, initial), [turn, index, initial]);
  const set: (changes: Partial<State>) => void = store.setState;
  return [useStore(store), { get: store.getState, set }] as const;
}
