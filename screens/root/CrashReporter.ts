import { useEffect } from 'react';
import { useErrorReporter } from '@/core/app/accessors';
import { describeError } from '@/core/app/describeError';
import type { ErrorReporter } from '@/core/app/errorReporter';
import { onPageCrash } from './onPageCrash';

type CrashHandler = (error: unknown, isFatal?: boolean) => void;

interface CrashHandling {
  getGlobalHandler(): CrashHandler;
  setGlobalHandler(handler: CrashHandler): void;
}

export function reportCrash(errors: ErrorReporter, error: unknown, isFatal = false) {
  try {
    errors.report({ source: 'crash', level: isFatal ? 'error' : 'warn', ...describeError(error) });
    void errors.flush();
  } catch {
    // A report that fails must not hide the crash itself.
  }
}

/**
 * Reports uncaught errors, and then calls the former global handler, which decides whether the app closes. Returns a
 * function that restores the former handler.
 */
export function reportCrashes(errors: ErrorReporter, handling: CrashHandling): () => void {
  const formerHandler = handling.getGlobalHandler();
  handling.setGlobalHandler((error, isFatal) => {
    reportCrash(errors, error, isFatal);
    formerHandler(error, isFatal);
  });
  return () => handling.setGlobalHandler(formerHandler);
}

/** Reports crashes while it is mounted. Renders nothing. */
export function CrashReporter() {
  const errors = useErrorReporter();
  useEffect(() => {
    const { ErrorUtils } = globalThis as { ErrorUtils?: CrashHandling };
    return ErrorUtils && reportCrashes(errors, ErrorUtils);
  }, [errors]);
  useEffect(() => onPageCrash((error) => reportCrash(errors, error)), [errors]);
  return null;
}
