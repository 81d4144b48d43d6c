import { useRef, useState } from 'react';
import { toUserError, type UserError } from '@/core/api/userError';
import { useCan } from '@/core/company/permissions';
import type { PlainMessageId } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';

/** Why a list of the settings stayed as it was. `error` comes with a write that failed. */
export interface ListRefusal {
  readonly ok: false;
  readonly message: PlainMessageId;
  readonly error?: UserError;
}

export const listRefusal = (message: PlainMessageId): ListRefusal => ({ ok: false, message });

/** Changes the lists that shape documents, for those who may manage the settings. */
export function useListWrite() {
  const canManage = useCan(Perm.settingsManage);
  const [waiting, setWaiting] = useState(0);
  // One after the other: of two switches flipped quickly, the second would else write over the first.
  const last = useRef<Promise<unknown>>(Promise.resolve());

  function write<Done extends { readonly ok: true }>(
    change: () => Promise<Done | ListRefusal>,
  ): Promise<Done | ListRefusal> {
    if (!canManage) return Promise.resolve(listRefusal('err_noPermission'));
    setWaiting((count) => count + 1);
    const result = last.current
      .then(change)
      .catch((error): ListRefusal => ({ ok: false, message: 'err_unknown', error: toUserError(error) }))
      .finally(() => setWaiting((count) => count - 1));
    last.current = result;
    return result;
  }

  return { canManage, busy: waiting > 0, write };
}
