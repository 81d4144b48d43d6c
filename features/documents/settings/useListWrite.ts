import { useState } from 'react';
import { useCan } from '@/core/company/permissions';
import { Perm } from '@/domain/company/permissions';
import { attempt, type CommandResult, refusal } from '../../shared/editing/saveResult';

/** Runs changes to the company's lists for documents, e.g. payment terms, if the user may manage the settings. */
export function useListWrite() {
  const canManage = useCan(Perm.settingsManage);
  const [waiting, setWaiting] = useState(0);

  async function write<Done extends object>(change: () => Promise<Done>): Promise<CommandResult<Done>> {
    if (!canManage) return refusal('err_noPermission');
    setWaiting((count) => count + 1);
    const result = await attempt(change);
    setWaiting((count) => count - 1);
    return result;
  }

  return { canManage, busy: waiting > 0, write };
}
