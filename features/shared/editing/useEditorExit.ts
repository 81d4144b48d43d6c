import { useEffect, useRef, useState } from 'react';
import { useOnlyReads } from '@/core/app/accessors';
import { useLeaveGuard } from './useLeaveGuard';

export interface EditorExit {
  /** The question "Save your changes?" is open. */
  readonly asking: boolean;
  /** The editor's own back control: it asks first when something is unsaved. */
  back(): void;
  keepEditing(): void;
  /** Leaves without asking, after a save or a discard: by `go`, else by the editor's `onClose`. */
  leave(go?: () => void): void;
}

/** The ways out of an editor. It is left once, and the guard holds until then: a refused save loses nothing. */
export function useEditorExit(unsaved: boolean, onClose: () => void): EditorExit {
  const [asking, setAsking] = useState(false);
  const onlyReads = useOnlyReads();
  const asks = unsaved && !onlyReads;
  const release = useLeaveGuard(unsaved, () => setAsking(true));
  // A save may end after its editor was closed: it must not take away the screen that is in front by then.
  const gone = useRef(false);
  useEffect(() => {
    gone.current = false;
    return () => {
      gone.current = true;
    };
  }, []);

  function leave(go = onClose) {
    if (gone.current) return;
    gone.current = true;
    setAsking(false);
    release();
    go();
  }
  return { asking, back: () => (asks ? setAsking(true) : leave()), keepEditing: () => setAsking(false), leave };
}
