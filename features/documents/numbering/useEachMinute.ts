import { useEffect, useState } from 'react';
import { watchClock } from '@/core/calendar/clock';

/**
 * Renders again each minute while `active`, for texts that tell how much time is left. Returns the minutes counted so
 * far.
 */
export function useEachMinute(active: boolean): number {
  const [minutes, count] = useState(0);
  useEffect(() => {
    if (active) return watchClock(() => count((last) => last + 1));
  }, [active]);
  return minutes;
}
