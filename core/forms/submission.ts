import { useEffect, useRef, useState } from 'react';
import { toUserError, type UserError } from '../api/userError';
import { useOneAtATime } from './oneAtATime';

/** What a form shows while it sends, and after it failed. A second press while one runs does nothing. */
export function useSubmission() {
  const open = useRef(true);
  const { busy, run: alone } = useOneAtATime();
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
    await alone(async () => {
      setError(null);
      try {
        const result = await action();
        if (open.current) goOn?.(result);
      } catch (failure) {
        setError(toUserError(failure));
      }
    });
  }

  return { busy, error, run };
}
