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

/**
 * What one card has worked out and been told. It lasts as long as its turn, not as its screen: the sheet drops its
 * content when another card is opened, and this one has to stand as it was left.
 */
export function useCardState<State>(turn: AssistantTurn | null, index: number, initial: State) {
  const store = useMemo(() => cardStore(turn, index, initial), [turn, index, initial]);
  const set: (changes: Partial<State>) => void = store.setState;
  return [useStore(store), { get: store.getState, set }] as const;
}
