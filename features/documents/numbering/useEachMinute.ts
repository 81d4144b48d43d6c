import { useEffect, useState } from 'react';

/** Counts minutes while `active`, for what tells how much time is left. */
export function useEachMinute(active: boolean): number {
  const [minutes, count] = useState(0);
  useEffect(() => {
    if (!active) return;
    const timer = setInterval(() => count((last) => last + 1), 60_000);
    return () => clearInterval(timer);
  }, [active]);
  return minutes;
}
