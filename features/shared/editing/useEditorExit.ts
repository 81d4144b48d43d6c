import { useEffect, useRef, useState } from 'react';
import { useOnlyReads } from '@/core/app/accessors';
import { useLeaveGuard } from './useLeaveGuard';

export interface EditorExit {
  /** Whether the question "Save your changes?" is open. */
  readonly asking: boolean;
  /** For the editor's own back button. Asks first if something is unsaved. */
  back(): void;
  keepEditing(): void;
  /** Leaves without asking, e.g. after a save. Calls `go`, or else the editor's `onClose`. */
  leave(go?: () => void): void;
}

/**
 * Handles leaving an editor. Unsaved changes stay guarded until `leave` is called, so nothing is lost if a save is
 * refused.
 */
export function useEditorExit(unsaved: boolean, onClose: () => void): EditorExit {
  const [asking, setAsking] = useState(false);
  const onlyReads = useOnlyReads();
  const mustAsk = unsaved && !onlyReads;
  const release = useLeaveGuard(unsaved, () => setAsking(true));
  // Whether the editor was closed. A save that ends later must not close the screen that is now in front.
  const hasLeft = useRef(false);
  useEffect(() => {
    hasLeft.current = false;
    return () => {
      hasLeft.current = true;
    };
  }, []);

  function leave(go = onClose) {
    if (hasLeft.current) return;
    hasLeft.current = true;
    setAsking(false);
    release();
    go();
  }
  return { asking, back: () => (mustAsk ? setAsking(true) : leave()), keepEditing: () => setAsking(false), leave };
}
