import { useEffect, useRef, useState } from 'react';
import { toUserError, type UserError } from '../api/userError';
import { useOneAtATime } from './oneAtATime';

/**
 * Runs the request of a form, and tells whether it is running and how it failed. A second press during a request does
 * nothing.
 */
export function useSubmission() {
  const isMounted = useRef(true);
  const { busy, run: runExclusively } = useOneAtATime();
  const [error, setError] = useState<UserError | null>(null);

  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  /** Runs `action`. If it succeeds and the form is still open, calls `goOn`, e.g. to open the next page. */
  async function run<Result>(action: () => Promise<Result>, goOn?: (result: Result) => void) {
    await runExclusively(async () => {
      setError(null);
      try {
        const result = await action();
        if (isMounted.current) goOn?.(result);
      } catch (failure) {
        setError(toUserError(failure));
      }
    });
  }

  return { busy, error, run };
}
