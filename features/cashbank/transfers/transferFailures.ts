import type { PlainMessageId } from '@/core/messages/useT';
import { FinalizeException } from '@/data/finalizer/failures';
import { TransferError } from '@/domain/ledger/transfer';

const refusalOf = (error: unknown) => (error instanceof FinalizeException ? error.message : '');

export const lockedDateMessage = (error: unknown): PlainMessageId | null =>
  refusalOf(error).startsWith('period_locked') ? 'sales_err_locked' : null;

export function transferFailureMessage(error: unknown): PlainMessageId | null {
  if (!(error instanceof TransferError)) return lockedDateMessage(error);
  if (error.code === 'transfer_same_bank') return 'xfer_err_sameBank';
  return error.code === 'bank_account_required' ? 'xfer_err_bank' : 'xfer_err_amount';
}

export const chequeFailureMessage = (error: unknown): PlainMessageId | null =>
  refusalOf(error) === 'cheque_closed' ? 'rejectionReason_cheque_closed' : lockedDateMessage(error);
