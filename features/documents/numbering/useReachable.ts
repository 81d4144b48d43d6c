import { useEffect, useState } from 'react';
import { useApi } from '@/core/app/accessors';

/** The longest time that a save, and so a customer, waits for one answer of the service. */
export const HAND_OUT_TIMEOUT_MS = 2000;

export const PROBE_INTERVAL_MS = 5000;

export class HandOutTimeout extends Error {
  override name = 'HandOutTimeout';

  constructor() {
    super('no answer');
  }
}

export async function answeredInTime<Answer>(call: Promise<Answer>): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const silence = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new HandOutTimeout()), HAND_OUT_TIMEOUT_MS);
  });
  try {
    return await Promise.race([call, silence]);
  } finally {
    clearTimeout(timer);
  }
}

/** Whether the service answers, checked every few seconds while `active`. Null until the first check is done. */
export function useReachable(active: boolean) {
  const api = useApi();
  const [reachable, setReachable] = useState<boolean | null>(null);
  useEffect(() => {
    if (!active) return;
    let isCurrent = true;
    async function probe() {
      const answer = await answeredInTime(api.reachable()).catch(() => false);
      if (isCurrent) setReachable(answer);
    }
    void probe();
    const timer = setInterval(probe, PROBE_INTERVAL_MS);
    return () => {
      isCurrent = false;
      clearInterval(timer);
    };
  }, [api, active]);
  return [reachable, setReachable] as const;
}
