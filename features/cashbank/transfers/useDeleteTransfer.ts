/*
 * Gives the caller a function that deletes one transfer by its id and returns a failed read, a
 * missing row or a missing permission as a result, so that `finalizer.deleteTransfer` runs only
 * after all three checks.
 */
import { useCompanyData } from '@/core/company/companyContext';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { attempt, type CommandResult, notPermitted } from '../../shared/editing/saveResult';
import { useTransferAccess } from './transferAccess';

export function useDeleteTransfer(): (id: string) => Promise<CommandResult> {
  const { db, finalizer } = useCompanyData();
  const access = useTransferAccess();
  return async (id) => {
    const { sql, params } = BankRepository.transferQuery(id);
    // Reads the stored transfer first, because the required permission depends on its kind.
    const read = await attempt(async () => ({ stored: BankRepository.mapTransfer(await db.getAll(sql, params)) }));
    if (!read.ok) return read;
    // Without a row there is no kind to check, so this has to come before the permission.
    if (!read.stored) return { ok: false, message: 'xfer_missing' };
    if (!access.can(read.stored.kind)) return notPermitted;
    return attempt(() => finalizer.deleteTransfer(id));
  };
}
