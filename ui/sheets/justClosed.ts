import { useEffect, useState } from 'react';
import { DOUBLE_TAP_MS } from './doubleTap';
import { guardTap } from './TapGuard';

const listeners = new Set<() => void>();

/** For what was drawn over a form: a sheet, or another form. */
export function noteClosed(): void {
  guardTap();
  for (const listener of listeners) listener();
}

/** True for as long as a tap may be the second half of the one that closed what lay over the form. */
export function useJustClosed(): boolean {
  const [justClosed, setJustClosed] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    function closed() {
      clearTimeout(timer);
      setJustClosed(true);
      timer = setTimeout(() => setJustClosed(false), DOUBLE_TAP_MS);
    }
    listeners.add(closed);
    return () => {
      listeners.delete(closed);
      clearTimeout(timer);
    };
  }, []);
  return justClosed;
}
