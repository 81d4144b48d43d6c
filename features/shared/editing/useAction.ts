import { type Href, router } from 'expo-router';
import { toUserError } from '@/core/api/userError';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { type MessageId, type PlainMessageId, type T, useT, type Values } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { snackbar } from '@/ui/sheets/snackbar';

/** The result of an action, with a message for the user. If the message has placeholders, their values are required. */
export type ActionResult = {
  readonly ok: boolean;
  readonly detail?: string | null;
  /** True if no message is needed, e.g. because the user sees the result already. */
  readonly silent?: boolean;
  readonly undo?: () => Promise<Ending>;
  /** Id of the record that the action was for. */
  readonly about?: string;
} & (
  | { readonly message?: PlainMessageId | null; readonly values?: Values }
  | { readonly message: MessageId; readonly values: Values }
);

/** What an action or its undo returns: a result to show, or nothing if there is no message. */
// biome-ignore lint/suspicious/noConfusingVoidType: most undos are plain writes
type Ending = ActionResult | undefined | void;

const chequesOf = (id: string | undefined) => (id ? paths.chequesOf(id) : paths.cheques);

const reopenMessages: ReadonlySet<string> = new Set(['chq_reopenToEdit', 'chq_cannotDelete']);

/** Shows the result of an action in a snackbar. */
export function showResult(t: T, { ok, message, values, detail, silent, undo, about }: ActionResult) {
  if (!message || silent) return;
  const action = undo
    ? { label: t('undo'), onPress: () => void runAndShow(t, undo) }
    : reopenMessages.has(message) // These messages ask the user to re-open a cheque first.
      ? { label: t('chq_show'), icon: 'file-text' as const, onPress: () => router.push(chequesOf(about) as Href) }
      : undefined;
  snackbar.show(t(message, values ?? {}), { tone: ok ? 'success' : 'danger', action, ...(detail && { detail }) });
}

async function runAndShow<Result extends Ending>(t: T, work: () => Promise<Result>) {
  try {
    const result = await work();
    if (result) showResult(t, result);
    return result;
  } catch (error) {
    const failed: ActionResult = { ok: false, ...toUserError(error) };
    showResult(t, failed);
    return failed;
  }
}

/**
 * An action that shows its result. It runs only once at a time, however fast its button is pressed. `run` returns null
 * if the action was already running.
 */
export function useAction<Args extends unknown[], Result extends Ending>(work: (...args: Args) => Promise<Result>) {
  const t = useT();
  const { busy, run } = useOneAtATime();
  return {
    busy,
    run: (...args: Args): Promise<Result | ActionResult | null> => run(() => runAndShow(t, () => work(...args))),
  };
}
