import { describeError } from '../app/describeError';

/**
 * Whether the service answered with this error code. Searches the error's text, since the sync client does not always
 * pass on the error's `code`.
 */
export const isServiceCode = (error: unknown, code: 'NOT_A_MEMBER' | 'BOOKS_BEHIND' | 'USER_UNKNOWN'): boolean =>
  describeError(error).message.includes(code);
