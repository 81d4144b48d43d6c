import { useState } from 'react';

/**
 * Lets one piece of work run at a time. A press that comes meanwhile runs nothing and gives null, also one within the
 * same frame, whose button is still drawn as free.
 */
export function oneAtATime(onBusy: (busy: boolean) => void = () => {}) {
  let running = false;
  return async <Result>(work: () => Promise<Result>): Promise<Result | null> => {
    if (running) return null;
    running = true;
    onBusy(true);
    try {
      return await work();
    } finally {
      running = false;
      onBusy(false);
    }
  };
}

export function useOneAtATime() {
  const [busy, setBusy] = useState(false);
  const [run] = useState(() => oneAtATime(setBusy));
  return { busy, run };
}
