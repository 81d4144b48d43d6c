import { NetworkError } from './errors';
import { toUserError, type UserError } from './userError';

/** Retries a failed query once, but not without a network: the user would see a spinner instead of the offline note. */
export const retryUnlessOffline = (failures: number, error: unknown): boolean =>
  failures < 1 && !(error instanceof NetworkError);

/** The error of a failed query. Being offline is not an error, since the screens have a note for it. */
export function serviceFailure(failure: unknown): { offline: boolean; error: UserError | null } {
  const offline = failure instanceof NetworkError;
  return { offline, error: failure && !offline ? toUserError(failure) : null };
}
