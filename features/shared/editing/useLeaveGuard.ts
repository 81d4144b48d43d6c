import { usePreventRemove } from 'expo-router';
import { useContext, useEffect, useState } from 'react';
import { useOnlyReads } from '@/core/app/accessors';
import { LeaveQuestionsContext, latestQuestion, tellUnsaved } from '@/core/navigation/leaveQuestions';

let opened = 0;

/**
 * Keeps a screen with unsaved changes from being left, by whichever way: a button, the system's back gesture, the
 * browser's back or a closed tab. `ask` then opens the question. Call what it gives right before the screen closes itself,
 * once it has saved or may discard.
 */
export function useLeaveGuard(unsaved: boolean, ask: () => void): () => void {
  const [released, setReleased] = useState(false);
  const onlyReads = useOnlyReads();
  const holding = unsaved && !onlyReads && !released;
  const questions = useContext(LeaveQuestionsContext);
  const [order] = useState(() => ++opened);
  const letGo = usePreventRemove(holding, () => latestQuestion(questions) === order && ask());
  useEffect(() => {
    if (!holding) return;
    questions.set(order, ask);
    return () => void questions.delete(order);
  });
  useEffect(() => (unsaved ? tellUnsaved(order) : undefined), [unsaved, order]);
  // What is typed after a save holds again.
  useEffect(() => {
    if (!unsaved) setReleased(false);
  }, [unsaved]);
  return () => {
    setReleased(true);
    letGo();
  };
}
