import { textOf } from '../app/describeError';

const words =
  /network|failed to fetch|fetch failed|timed? ?out|econn|offline|aborted|connection (abort|reset|refused|closed)|disconnect|socket/i;

/**
 * Matches errors of a gateway while the server behind it restarts, e.g. "ApiError(502 HTTP 502)". An error of the
 * server itself has an error code instead of "HTTP 502", e.g. "ApiError(503 STORE_FAILED)", and does not match.
 */
const gateway = /\(50[234] HTTP|bad gateway|service unavailable|gateway time/i;

/** Whether an error looks like a network failure, which needs no attention. */
export function isNetworkError(error: unknown): boolean {
  // In a browser, errors of the sync client's worker arrive as plain objects.
  const { name = '', message = textOf(error) } = Object(error) as Partial<Error>;
  return words.test(`${name} ${message}`) || gateway.test(message);
}
