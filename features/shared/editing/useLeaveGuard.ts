import { usePreventRemove } from 'expo-router';
import { useState } from 'react';

/**
 * Keeps a screen with unsaved changes from being left, by whichever way: a button, the system's back gesture, the
 * browser's back or a closed tab. `ask` then opens the question. What comes back is called right before the screen
 * closes itself, once it has saved or may discard.
 */
export function useLeaveGuard(unsaved: boolean, ask: () => void): () => void {
  const [leaving, setLeaving] = useState(false);
  const release = usePreventRemove(unsaved && !leaving, ask);
  return () => {
    setLeaving(true);
    release();
  };
}
