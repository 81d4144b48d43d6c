import { useRef, useState } from 'react';

/** For a Save that makes a record: a second press, however quick, runs nothing and gives null. */
export function useOneAtATime() {
  const [busy, setBusy] = useState(false);
  const running = useRef(false);

  async function run<Result>(work: () => Promise<Result>): Promise<Result | null> {
    if (running.current) return null;
    running.current = true;
    setBusy(true);
    try {
      return await work();
    } finally {
      running.current = false;
      setBusy(false);
    }
  }
  return { busy, run };
}
