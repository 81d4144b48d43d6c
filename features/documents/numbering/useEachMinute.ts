import { useEffect, useState } from 'react';
import { watchClock } from '@/core/calendar/clock';

/** Counts minutes while `active`, for what tells how much time is left. */
export function useEachMinute(active: boolean): number {
  const [minutes, count] = useState(0);
  useEffect(() => {
    if (active) return watchClock(() => count((last) => last + 1));
  }, [active]);
  return minutes;
}
