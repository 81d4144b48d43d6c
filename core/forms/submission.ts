import { useRef, useState } from 'react';
import { toUserError, type UserError } from '../api/userError';

/** What a form shows while it sends, and after it failed. A second press while one runs does nothing. */
export function useSubmission() {
  const running = useRef(false);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<UserError | null>(null);

  async function run(action: () => Promise<void>) {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    setError(null);
    try {
      await action();
    } catch (failure) {
      setError(toUserError(failure));
    } finally {
      running.current = false;
      setBusy(false);
    }
  }

  return { busy, error, run };
}
