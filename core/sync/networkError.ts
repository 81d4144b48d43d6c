import { textOf } from '../app/describeError';

const words =
  /network|failed to fetch|fetch failed|timed? ?out|econn|offline|aborted|connection (abort|reset|refused|closed)|disconnect|socket/i;

/** Whether a failure looks like one of the transport, which is nothing to be alarmed about. */
export function isNetworkError(error: unknown): boolean {
  // A browser's worker passes its errors on as plain records.
  const { name = '', message = textOf(error) } = Object(error) as Partial<Error>;
  return words.test(`${name} ${message}`);
}
