import { usePreventRemove } from 'expo-router';
import { useContext, useEffect, useState } from 'react';
import { useOnlyReads } from '@/core/app/accessors';
import { LeaveQuestionsContext, latestQuestion, tellUnsaved } from '@/core/navigation/leaveQuestions';

export interface LeaveGuard {
  /** Call it right before the screen closes itself, once it has saved or may discard. */
  release(): void;
  /** For a screen that was released and stays after all. New changes after a save hold by themselves. */
  holdAgain(): void;
}

let opened = 0;

/**
 * Keeps a screen with unsaved changes from being left, by whichever way: a button, the system's back gesture, the
 * browser's back or a closed tab. `ask` then opens the question.
 */
export function useLeaveGuard(unsaved: boolean, ask: () => void): LeaveGuard {
  const [state, setState] = useState<'holding' | 'released' | 'returning'>('holding');
  const onlyReads = useOnlyReads();
  const holding = unsaved && !onlyReads && state === 'holding';
  const questions = useContext(LeaveQuestionsContext);
  const [order] = useState(() => ++opened);
  const letGo = usePreventRemove(holding, () => latestQuestion(questions) === order && ask());
  useEffect(() => {
    if (!holding) return;
    questions.set(order, ask);
    return () => void questions.delete(order);
  });
  useEffect(() => (unsaved ? tellUnsaved(order) : undefined), [unsaved, order]);
  // The router takes hold again only when it has seen the guard off, so the way back leads through one drawing.
  useEffect(() => {
    if (state === 'returning' || !unsaved) setState('holding');
  }, [state, unsaved]);
  return {
    release() {
      setState('released');
      letGo();
    },
    holdAgain: () => setState('returning'),
  };
}
