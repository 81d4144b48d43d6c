import { useCallback } from 'react';
import { refusedAction, toUserError, type UserError } from '../api/userError';
import { usePlatform } from '../app/accessors';
import { useCompanyScope } from '../company/companyContext';
import type { PlainMessageId } from '../messages/useT';

/** Result of saving a setting. */
export type SaveResult =
  { readonly ok: true; readonly message: PlainMessageId } | { readonly ok: false; readonly error: UserError };

/** Result of a change that was refused before anything was saved. */
export const refusedSave = (message: PlainMessageId): SaveResult => refusedAction(message);

/**
 * Returns a function that saves a change and never throws. Pass false for `synced` if the data stays on this device.
 */
export function useSaveFeedback(): (write: () => Promise<unknown>, synced?: boolean) => Promise<SaveResult> {
  const { status } = useCompanyScope();
  const platform = usePlatform();
  return useCallback(
    async (write, synced = true) => {
      try {
        await write();
      } catch (error) {
        return { ok: false, error: toUserError(error) };
      }
      if (!synced) return { ok: true, message: 'settings_savedDevice' };
      const online = status.get().connected && platform.hasNetwork?.() !== false;
      return { ok: true, message: online ? 'settings_saved' : 'settings_savedOffline' };
    },
    [status, platform],
  );
}
