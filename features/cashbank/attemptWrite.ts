import { toUserError } from '@/core/api/userError';
import type { PlainMessageId } from '@/core/messages/useT';

/** Nothing was written. Without a message, the form's fields say why. */
export interface WriteRefusal {
  readonly ok: false;
  readonly message?: PlainMessageId;
  readonly detail?: string | null;
}

export type WriteResult<Written = unknown> = ({ readonly ok: true } & Written) | WriteRefusal;

export const notPermitted: WriteRefusal = { ok: false, message: 'rejectionReason_permission_denied' };

/** Runs a write, and says why it failed instead of throwing. `messageOf` knows the refusals that have words of their own. */
export async function attemptWrite<Written extends object>(
  // biome-ignore lint/suspicious/noConfusingVoidType: most writes give nothing back
  write: () => Promise<Written | void>,
  messageOf: (error: unknown) => PlainMessageId | null = () => null,
): Promise<WriteResult<Written>> {
  try {
    return { ok: true, ...((await write()) as Written) };
  } catch (error) {
    const message = messageOf(error);
    return message ? { ok: false, message } : { ok: false, message: 'err_unknown', detail: toUserError(error).detail };
  }
}
