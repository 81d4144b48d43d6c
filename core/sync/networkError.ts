import { textOf } from '../app/describeError';

const words =
  /network|failed to fetch|fetch failed|timed? ?out|econn|offline|aborted|connection (abort|reset|refused|closed)|disconnect|socket/i;

/** What a gateway answers while the server behind it restarts. The server's own refusals bear a code. */
const gateway = /\(50[234] HTTP|bad gateway|service unavailable|gateway time/i;

/** Whether a failure looks like one of the transport, which is nothing to be alarmed about. */
export function isNetworkError(error: unknown): boolean {
  // A browser's worker passes its errors on as plain records.
  const { name = '', message = textOf(error) } = Object(error) as Partial<Error>;
  return words.test(`${name} ${message}`) || gateway.test(message);
}
