import { describeError } from '../app/describeError';

/**
 * Whether an error is the service's answer with this code. It looks for the code in the error's message, because the
 * sync client passes errors on as text. In a browser, the client's worker does this with every error, and sends the
 * text to all tabs.
 */
export const isServiceCode = (error: unknown, code: 'NOT_A_MEMBER' | 'BOOKS_BEHIND' | 'USER_UNKNOWN'): boolean =>
  describeError(error).message.includes(code);
