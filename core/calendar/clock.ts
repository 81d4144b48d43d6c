import { focusManager } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { todayIso } from './calendar';

/** Calls `look` every minute, and when somebody comes back to the app: on a device that slept, the minute may take all night. */
export function watchClock(look: () => void): () => void {
  const timer = setInterval(look, 60_000);
  const stop = focusManager.subscribe(look);
  return () => {
    clearInterval(timer);
    stop();
  };
}

/** The device's day, also on a page that is left open overnight. */
export const useToday = (): string => useSyncExternalStore(watchClock, todayIso);
