import { useState } from 'react';

/** Returns a function that runs only one action at a time. A call during another action resolves to null. */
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
