import { useT } from '@/core/messages/useT';
import type { SaveResult } from '@/core/settings/useSaveFeedback';
import type { CommandResult } from '@/features/shared/editing/saveResult';
import { showResult } from '@/features/shared/editing/useAction';

type Change = Promise<CommandResult | SaveResult>;

/**
 * Returns a function that waits for a change of a list, and resolves to whether it was saved. It shows a message only
 * after a failure: a success is visible in the list.
 */
export function useFailureNotice(): (change: Change) => Promise<boolean> {
  const t = useT();
  return async (change) => {
    const result = await change;
    if (!result.ok) showResult(t, 'message' in result ? result : { ok: false, ...result.error });
    return result.ok;
  };
}
