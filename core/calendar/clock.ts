import { focusManager } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { todayIso } from './calendar';

/**
 * Calls `check` every minute, and whenever the user leaves or reopens the app, since timers stop while a device sleeps.
 */
export function watchClock(check: () => void): () => void {
  const timer = setInterval(check, 60_000);
  const stop = focusManager.subscribe(check);
  return () => {
    clearInterval(timer);
    stop();
  };
}

/** The current date. It also changes on a page that is left open overnight. */
export const useToday = (): string => useSyncExternalStore(watchClock, todayIso);
