import { NetworkError } from './errors';
import { toUserError, type UserError } from './userError';

/** Retries a failed query once, but not after a network error, so that the offline note appears at once. */
export const retryUnlessOffline = (failures: number, error: unknown): boolean =>
  failures < 1 && !(error instanceof NetworkError);

/** Splits the failure of a query into two cases: no network, for which the screens show a note, and any other error. */
export function serviceFailure(failure: unknown): { offline: boolean; error: UserError | null } {
  const offline = failure instanceof NetworkError;
  return { offline, error: failure && !offline ? toUserError(failure) : null };
}
