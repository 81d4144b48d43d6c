import { describeError } from '../app/describeError';

/**
 * Whether the service answered with that code. The sync client passes on an answer only as text, and from a browser's worker
 * so does every other error, to all tabs, of which one alone has asked.
 */
export const isServiceCode = (error: unknown, code: 'NOT_A_MEMBER' | 'BOOKS_BEHIND' | 'USER_UNKNOWN'): boolean =>
  describeError(error).message.includes(code);
