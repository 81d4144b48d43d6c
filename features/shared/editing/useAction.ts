import { type Href, router } from 'expo-router';
import { toUserError } from '@/core/api/userError';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { type MessageId, type PlainMessageId, type T, useT, type Values } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { snackbar } from '@/ui/sheets/snackbar';

/** How an action of the user ended, and what to tell them. A message with placeholders comes with their values. */
export type ActionResult = {
  readonly ok: boolean;
  readonly detail?: string | null;
  /** There is nothing to tell that the user does not see already. */
  readonly silent?: boolean;
  readonly undo?: () => Promise<Ending>;
  /** The id of the record that it was about. */
  readonly about?: string;
} & (
  | { readonly message?: PlainMessageId | null; readonly values?: Values }
  | { readonly message: MessageId; readonly values: Values }
);

/** An action that has nothing to tell gives nothing back. */
// biome-ignore lint/suspicious/noConfusingVoidType: most undos are plain writes
type Ending = ActionResult | undefined | void;

const chequesOf = (id: string | undefined) => (id ? paths.chequesOf(id) : paths.cheques);

const sayReopen: ReadonlySet<string> = new Set(['chq_reopenToEdit', 'chq_cannotDelete']);

/** The one way in which the app tells how something ended. */
export function showResult(t: T, { ok, message, values, detail, silent, undo, about }: ActionResult) {
  if (!message || silent) return;
  const action = undo
    ? { label: t('undo'), onPress: () => void settle(t, undo) }
    : sayReopen.has(message) // Whoever is told to re-open a cheque has to find it.
      ? { label: t('chq_show'), icon: 'file-text' as const, onPress: () => router.push(chequesOf(about) as Href) }
      : undefined;
  snackbar.show(t(message, values ?? {}), { tone: ok ? 'success' : 'danger', action, ...(detail && { detail }) });
}

async function settle<Result extends Ending>(t: T, work: () => Promise<Result>) {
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
 * An action that runs once at a time, however fast its button is pressed, and tells how it ended. `run` gives null when
 * it was already running.
 */
export function useAction<Args extends unknown[], Result extends Ending>(work: (...args: Args) => Promise<Result>) {
  const t = useT();
  const { busy, run } = useOneAtATime();
  return {
    busy,
    run: (...args: Args): Promise<Result | ActionResult | null> => run(() => settle(t, () => work(...args))),
  };
}
