import { chequesKept, type MoneyAt } from '@/domain/payments/chequesKept';
import { ChequeRepository } from '../../cashbank/chequeRepository';
import type { DbTransaction } from '../../store/database';
import { FinalizeException } from '../failures';
import type { CashTransferInput } from '../transfers/transferInput';

/** Checks that a deposit or withdrawal names an open cheque, and that direction and amount match the cheque. */
export async function assertChequeOpen(tx: DbTransaction, transfer: CashTransferInput): Promise<void> {
  if (!transfer.cheque) throw new FinalizeException('cheque_required');
  const { sql, params } = ChequeRepository.chequeQuery(transfer.companyId, transfer.cheque);
  const [cheque] = ChequeRepository.mapCheques(await tx.getAll(sql, params));
  if (!cheque) throw new FinalizeException('cheque_not_found');
  const closing = cheque.direction === 'in' ? 'cheque_deposit' : 'cheque_withdraw';
  if (transfer.kind !== closing) throw new FinalizeException('cheque_direction');
  if (transfer.amountMinor !== cheque.amountMinor) throw new FinalizeException('cheque_amount');
  if (cheque.transferId !== null) throw new FinalizeException('cheque_closed');
}

/**
 * Refuses to change a cheque that was already deposited or withdrawn. `after` is the payment as it will be saved.
 * Absent means that the payment is about to be cancelled or deleted.
 */
export async function assertChequesKept(
  tx: DbTransaction,
  paymentId: string,
  before: MoneyAt,
  after?: MoneyAt,
): Promise<void> {
  const { sql, params } = ChequeRepository.closedQuery(paymentId);
  const closed = ChequeRepository.mapClosed(await tx.getAll(sql, params));
  if (!chequesKept([...closed.keys()], before, after ?? null)) throw new FinalizeException('cheque_closed');
}
