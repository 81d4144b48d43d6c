/*
 * Keeps the id of the transfer that the user is asked about, and deletes that transfer on
 * confirmation. The id is also the state of the question: `ask` opens it by setting an id, and
 * null means closed.
 */
import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { StockTransferException } from '@/data/finalizer/failures';
import { Perm } from '@/domain/company/permissions';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { refusalOf } from './transferRefusals';

export type TransferDeletion = ReturnType<typeof useTransferDeletion>;

/** Deletes a stock transfer, once the user has confirmed it. */
export function useTransferDeletion() {
  const { finalizer } = useCompanyData();
  const allowed = useCan(Perm.stockAdjust);
  const [id, setId] = useState<string | null>(null);
  const { busy, run } = useAction(async (): Promise<ActionResult> => {
    try {
      if (!allowed) return { ok: false, message: 'err_noPermission' };
      if (!id) return { ok: false, message: 'err_unknown' };
      await finalizer.deleteStockTransfer(id);
      return { ok: true, message: 'xferStock_deleted' };
    } catch (error) {
      // Any `StockTransferException` is reported as missing stock. `refusalOf` chooses the message
      // for other errors.
      const isShort = error instanceof StockTransferException;
      return { ok: false, message: isShort ? 'xferStock_err_deleteShort' : refusalOf(error) };
    } finally {
      // Runs after success, refusal and failure alike, so the question closes in each case.
      setId(null);
    }
  });
  return { allowed, isAsking: id !== null, ask: setId, cancel: () => setId(null), confirm: run, busy };
}
