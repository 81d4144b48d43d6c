import { useEffect, useRef, useState } from 'react';
import { toUserError, type UserError } from '../api/userError';

/** What a form shows while it sends, and after it failed. A second press while one runs does nothing. */
export function useSubmission() {
  const running = useRef(false);
  const open = useRef(true);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<UserError | null>(null);

  useEffect(() => {
    open.current = true;
    return () => {
      open.current = false;
    };
  }, []);

  /**
   * `goOn` leads to what comes next. Whoever has left the form meanwhile, on a slow network, may be writing a bill: no other
   * page or company may take its place.
   */
  async function run<Result>(action: () => Promise<Result>, goOn?: (result: Result) => void) {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    setError(null);
    try {
      const result = await action();
      if (open.current) goOn?.(result);
    } catch (failure) {
      setError(toUserError(failure));
    } finally {
      running.current = false;
      setBusy(false);
    }
  }

  return { busy, error, run };
}
