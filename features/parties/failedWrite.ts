import { toUserError } from '@/core/api/userError';

/** How a write ends that the database refused. Its reason means nothing to a shopkeeper, so it goes to the log. */
export function failedWrite(tag: string, error: unknown) {
  console.warn(tag, toUserError(error).detail);
  return { ok: false, message: 'err_unknown' } as const;
}
