import { describeError } from '../app/describeError';

/** Whether the service answered with this error code. The sync client passes on only the text of an error. */
export const isServiceCode = (error: unknown, code: 'NOT_A_MEMBER' | 'BOOKS_BEHIND' | 'USER_UNKNOWN'): boolean =>
  describeError(error).message.includes(code);
