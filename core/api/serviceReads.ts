import { NetworkError } from './errors';
import { toUserError, type UserError } from './userError';

/** One more try for a query of the service. Without a network it would only keep a spinner in place of the note that says so. */
export const retryUnlessOffline = (failures: number, error: unknown): boolean =>
  failures < 1 && !(error instanceof NetworkError);

/** How a query of the service failed. Being offline is no error: the screens have a note for it. */
export function serviceFailure(failure: unknown): { offline: boolean; error: UserError | null } {
  const offline = failure instanceof NetworkError;
  return { offline, error: failure && !offline ? toUserError(failure) : null };
}
