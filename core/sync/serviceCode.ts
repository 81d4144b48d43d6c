import { describeError } from '../app/describeError';

/**
 * Whether an error is the service's answer with this code. It looks for the code in the message, since the sync client
 * passes errors on as text. In a browser, its worker does so for all errors, and sends them to every tab.
 */
export const isServiceCode = (error: unknown, code: 'NOT_A_MEMBER' | 'BOOKS_BEHIND' | 'USER_UNKNOWN'): boolean =>
  describeError(error).message.includes(code);
