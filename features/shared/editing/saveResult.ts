import { toUserError } from '@/core/api/userError';
import { type RefusalWords, refusalMessage } from '@/core/messages/refusals';
import type { MessageId, PlainMessageId, Values } from '@/core/messages/useT';
import { FinalizeException } from '@/data/finalizer/failures';
import { isOvertaken } from '@/data/finalizer/filledFrom';
import { RecordGoneError } from '@/data/store/liveRow';
import { dmyDate } from '../values/dmyDate';

/** What the user is told. A message with placeholders comes with their values. */
export type Told = { readonly detail?: string | null } & (
  | { readonly message: PlainMessageId; readonly values?: Values }
  | { readonly message: MessageId; readonly values: Values }
);

/** Nothing was written, and all that was typed is still there. */
export type SaveRefusal = Told & {
  readonly ok: false;
  /** The user sees why already: a field says it, a question has opened, or the save pressed first is still running. */
  readonly silent?: boolean;
};

/** How a form's save ended. `Extra` is what else its screen tells of the stored record. */
export type SaveResult<Extra extends object = object> =
  ({ readonly ok: true; readonly id: string } & Extra) | SaveRefusal;

/** How a command on a stored record ended. */
export type CommandResult<Extra extends object = object> = ({ readonly ok: true } & Extra) | SaveRefusal;

export const refusal = (message: PlainMessageId): SaveRefusal => ({ ok: false, message });

/** For a press that came too early, or while another save runs. */
export const silentRefusal: SaveRefusal = { ...refusal('err_unknown'), silent: true };

export const notPermitted = refusal('rejectionReason_permission_denied');

/** The message for a refused change. Null for any other error. */
export function toldRefusal(error: unknown, areaWords?: RefusalWords): Told | null {
  const refused = error instanceof FinalizeException ? error.refusal : null;
  if (refused?.code === 'period_locked') {
    // The locked day need not be the one on the screen: a bill can be moved out of a locked month as well as into it.
    return { message: 'sales_err_locked', detail: dmyDate(refused.date) };
  }
  const message = refusalMessage(error, areaWords);
  return message && { message };
}

/** Another device has changed the record since the form was filled. The form opens a sheet that says so. */
export const overtaken: SaveRefusal = { ...refusal('overtaken_title'), silent: true };

/** Knows the thrown errors that have words of their own. */
export type MessageOf = (error: unknown) => PlainMessageId | null;

/** What a thrown error is told as. */
export function saveFailure(error: unknown, messageOf: MessageOf = () => null): SaveRefusal {
  if (isOvertaken(error)) return overtaken;
  const message = messageOf(error) ?? (error instanceof RecordGoneError ? 'parties_notFoundBody' : null);
  if (message) return refusal(message);
  return { ok: false, ...(toldRefusal(error) ?? toUserError(error)) };
}

/** Runs a command's write, and says why it failed instead of throwing. */
export async function attempt<Written extends object>(
  // biome-ignore lint/suspicious/noConfusingVoidType: most writes give nothing back
  write: () => Promise<Written | void>,
  messageOf?: MessageOf,
): Promise<CommandResult<Written>> {
  try {
    return { ok: true, ...((await write()) as Written) };
  } catch (error) {
    return saveFailure(error, messageOf);
  }
}
