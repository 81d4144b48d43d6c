import { useCallback } from 'react';
import { refusedAction, toUserError, type UserError } from '../api/userError';
import { usePlatform } from '../app/accessors';
import { useCompanyScope } from '../company/companyContext';
import type { PlainMessageId } from '../messages/useT';

/** How a change of settings ended. */
export type SaveResult =
  { readonly ok: true; readonly message: PlainMessageId } | { readonly ok: false; readonly error: UserError };

/** A change that was refused before anything was written. */
export const refusedSave = (message: PlainMessageId): SaveResult => refusedAction(message);

/**
 * Runs a write and tells how far it has got: to the other devices, or only to this one. It never fails. `synced` is false
 * for what stays on this device for good.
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
