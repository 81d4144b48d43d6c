import { usePreventRemove } from 'expo-router';
import { useContext, useEffect, useState } from 'react';
import { useOnlyReads } from '@/core/app/accessors';
import { LeaveQuestionsContext, latestQuestion, registerUnsaved } from '@/core/navigation/leaveQuestions';

let guardCount = 0;

/**
 * Keeps a screen with unsaved changes open when the user tries to leave it, and calls `ask`. Call the returned function
 * before the screen closes itself.
 */
export function useLeaveGuard(unsaved: boolean, ask: () => void): () => void {
  const [released, setReleased] = useState(false);
  const onlyReads = useOnlyReads();
  const isGuarding = unsaved && !onlyReads && !released;
  const questions = useContext(LeaveQuestionsContext);
  const [order] = useState(() => ++guardCount);
  const allowLeaving = usePreventRemove(isGuarding, () => latestQuestion(questions) === order && ask());
  useEffect(() => {
    if (!isGuarding) return;
    questions.set(order, ask);
    return () => void questions.delete(order);
  });
  useEffect(() => (unsaved ? registerUnsaved(order) : undefined), [unsaved, order]);
  // After a save, guards new changes again.
  useEffect(() => {
    if (!unsaved) setReleased(false);
  }, [unsaved]);
  return () => {
    setReleased(true);
    allowLeaving();
  };
}
