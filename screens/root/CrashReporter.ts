import { useEffect } from 'react';
import { useErrorReporter } from '@/core/app/accessors';
import { describeError } from '@/core/app/describeError';
import type { ErrorReporter } from '@/core/app/errorReporter';

type CrashHandler = (error: unknown, isFatal?: boolean) => void;

interface CrashHandling {
  getGlobalHandler(): CrashHandler;
  setGlobalHandler(handler: CrashHandler): void;
}

/** Reports what nobody caught, before the handler that was there decides what becomes of the app. */
export function reportCrashes(errors: ErrorReporter, handling: CrashHandling): () => void {
  const former = handling.getGlobalHandler();
  handling.setGlobalHandler((error, isFatal) => {
    try {
      errors.report({ source: 'crash', level: isFatal ? 'error' : 'warn', ...describeError(error) });
      void errors.flush();
    } catch {
      // A report that fails must not hide the crash itself.
    }
    former(error, isFatal);
  });
  return () => handling.setGlobalHandler(former);
}

/** Draws nothing. A browser has no such handler; there nothing is reported. */
export function CrashReporter() {
  const errors = useErrorReporter();
  useEffect(() => {
    const { ErrorUtils } = globalThis as { ErrorUtils?: CrashHandling };
    return ErrorUtils && reportCrashes(errors, ErrorUtils);
  }, [errors]);
  return null;
}
