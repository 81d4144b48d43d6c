import { useEffect, useState } from 'react';
import { watchClock } from '@/core/calendar/clock';

/**
 * Renders again each minute while `active`, for texts that tell how much time is left. Also renders again when the user
 * returns to the app. Returns how often this has happened.
 */
export function useEachMinute(active: boolean): number {
  const [minutes, count] = useState(0);
  useEffect(() => {
    if (active) return watchClock(() => count((last) => last + 1));
  }, [active]);
  return minutes;
}
