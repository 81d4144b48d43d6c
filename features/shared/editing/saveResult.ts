import { toUserError } from '@/core/api/userError';
import { type RefusalWords, refusalMessage } from '@/core/messages/refusals';
import type { MessageId, PlainMessageId, Values } from '@/core/messages/useT';
import { FinalizeException } from '@/data/finalizer/failures';
import { isOvertaken } from '@/data/finalizer/filledFrom';
import { RecordGoneError } from '@/data/store/liveRow';
import { dmyDate } from '../values/dmyDate';

/** A message for the user. If it has placeholders, their values are required. */
export type UserMessage = { readonly detail?: string | null } & (
  | { readonly message: PlainMessageId; readonly values?: Values }
  | { readonly message: MessageId; readonly values: Values }
);

/** The result of a refused save. The form keeps everything that was typed. */
export type SaveRefusal = UserMessage & {
  readonly ok: false;
  /**
   * True if no message is needed, e.g. because the form already shows the reason, or because an earlier save is still
   * running.
   */
  readonly silent?: boolean;
};

/** The result of saving a form. `Extra` are further facts about the stored record, e.g. its number. */
export type SaveResult<Extra extends object = object> =
  ({ readonly ok: true; readonly id: string } & Extra) | SaveRefusal;

/** The result of a command on a stored record, such as cancelling it. */
export type CommandResult<Extra extends object = object> = ({ readonly ok: true } & Extra) | SaveRefusal;

export const refusal = (message: PlainMessageId): SaveRefusal => ({ ok: false, message });

/**
 * A refusal without a message, e.g. because another save is still running, or because the form itself shows the reason.
 */
export const silentRefusal: SaveRefusal = { ...refusal('err_unknown'), silent: true };

export const notPermitted = refusal('rejectionReason_permission_denied');

/** The message for a refused change. Null for any other error. */
export function messageOfRefusal(error: unknown, areaWords?: RefusalWords): UserMessage | null {
  const refused = error instanceof FinalizeException ? error.refusal : null;
  if (refused?.code === 'period_locked') {
    // Names the locked date, which need not be the one on the screen: a bill can also be moved out of a locked month.
    return { message: 'sales_err_locked', detail: dmyDate(refused.date) };
  }
  const message = refusalMessage(error, areaWords);
  return message && { message };
}

/**
 * The result of a save that was refused because the stored data changed after the form was filled, e.g. on another
 * device. The form shows that in a sheet.
 */
export const overtaken: SaveRefusal = { ...refusal('overtaken_title'), silent: true };

/** Returns the caller's own message for an error, or null to use the general message. */
export type MessageOf = (error: unknown) => PlainMessageId | null;

/** Converts a thrown error to the result of a refused save. */
export function saveFailure(error: unknown, messageOf: MessageOf = () => null): SaveRefusal {
  if (isOvertaken(error)) return overtaken;
  const message = messageOf(error) ?? (error instanceof RecordGoneError ? 'parties_notFoundBody' : null);
  if (message) return refusal(message);
  return { ok: false, ...(messageOfRefusal(error) ?? toUserError(error)) };
}

/** Runs the write of a command. An error becomes a result with a message, and is not thrown. */
export async function attempt<Written extends object>(
  // biome-ignore lint/suspicious/noConfusingVoidType: most writes return nothing
  write: () => Promise<Written | void>,
  messageOf?: MessageOf,
): Promise<CommandResult<Written>> {
  try {
    return { ok: true, ...((await write()) as Written) };
  } catch (error) {
    return saveFailure(error, messageOf);
  }
}
