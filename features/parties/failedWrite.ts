import { toUserError } from '@/core/api/userError';

/** Logs the error of a failed write, and returns a general message for the user. */
export function failedWrite(tag: string, error: unknown) {
  console.warn(tag, toUserError(error).detail);
  return { ok: false, message: 'err_unknown' } as const;
}
