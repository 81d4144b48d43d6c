import { describeError } from '../app/describeError';

/**
 * Whether the service answered with this error code. Searches the error's message, because the sync client passes on
 * only the text of an error. In a browser, all tabs receive that text, not only the tab that sent the request.
 */
export const isServiceCode = (error: unknown, code: 'NOT_A_MEMBER' | 'BOOKS_BEHIND' | 'USER_UNKNOWN'): boolean =>
  describeError(error).message.includes(code);
