import { focusManager } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { todayIso } from './calendar';

/** Calls `look` every minute, and when the user returns to the app, since timers stop while a device sleeps. */
export function watchClock(look: () => void): () => void {
  const timer = setInterval(look, 60_000);
  const stop = focusManager.subscribe(look);
  return () => {
    clearInterval(timer);
    stop();
  };
}

/** The current date. It also changes on a page that is left open overnight. */
export const useToday = (): string => useSyncExternalStore(watchClock, todayIso);
