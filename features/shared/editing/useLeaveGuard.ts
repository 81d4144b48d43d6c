import { usePreventRemove } from 'expo-router';
import { useContext, useEffect, useState } from 'react';
import { useOnlyReads } from '@/core/app/accessors';
import { LeaveQuestionsContext, latestQuestion, registerUnsaved } from '@/core/navigation/leaveQuestions';

let guardCount = 0;

/**
 * Guards a screen with unsaved changes. If the user leaves the screen by a button, the back gesture or the browser's
 * back button, the screen stays, and `ask` is called to open the question. If several forms are guarded, only the one
 * that was opened last asks. If the user closes the browser tab, the browser itself asks. Call the returned function
 * right before the screen closes itself, after a save or when the changes may be discarded.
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
