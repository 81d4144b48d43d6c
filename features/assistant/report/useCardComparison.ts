import { useEffect } from 'react';
import { useStore } from 'zustand';
import type { AssistantModel } from '@/core/assistant/useAssistant';
import { useT } from '@/core/messages/useT';
import { type CompareFact, compareFacts } from '../compareFacts';
import { compareView } from '../compareView';
import { reportCompare } from '../reportCompare';
import { REPORT_RUN } from './reportRunSchema';

/**
 * Compares this card's figure with the other report cards of the turn. Only one of the cards gets `compare` and shows
 * it.
 */
export function useCardComparison(
  { turn, cards }: AssistantModel,
  index: number,
  fact: CompareFact | null | undefined,
) {
  const t = useT();
  const turnId = turn?.id;
  // Does not cause an endless loop of renders, since the store only changes if the fact differs.
  useEffect(() => {
    if (turnId) compareFacts.getState().put(turnId, index, fact);
  }, [turnId, index, fact]);

  const shared = useStore(compareFacts, (state) => (state.turnId === turnId ? state.facts : null));
  const facts = cards.flatMap(({ status, intent }, at) =>
    status === 'open' && intent.capability === REPORT_RUN ? [[at, at === index ? fact : shared?.[at]] as const] : [],
  );
  const comparison = reportCompare(Object.fromEntries(facts));
  return {
    compare: comparison?.host === index ? compareView(comparison, t) : null,
    allDecided: facts.every(([, each]) => each !== undefined),
  };
}
