import { toUserError } from '@/core/api/userError';

/**
 * The result of a write that failed in the database. Users get a general message, and the log gets the error, which
 * would mean nothing to them.
 */
export function failedWrite(tag: string, error: unknown) {
  console.warn(tag, toUserError(error).detail);
  return { ok: false, message: 'err_unknown' } as const;
}
