import type { BankAccount, CashTransfer } from '@/data/cashbank/bankRepository';
import { Transfer } from '@/domain/ledger/transfer';
import { amountView } from '../../shared/values/amounts';
import { dmyDate } from '../../shared/values/dmyDate';
import { transferRowLabel } from '../transactions/txnText';

export type StoredTransferView = ReturnType<typeof storedTransferView>;

/** The texts of a stored transfer. A null name means cash. An adjustment has no more than one bank account. */
export function storedTransferView(
  { kind, fromBankAccountId, toBankAccountId, amountMinor, date, description }: CashTransfer,
  banks: readonly Pick<BankAccount, 'id' | 'name'>[],
) {
  const nameOf = (id: string | null) => banks.find((bank) => bank.id === id)?.name ?? null;
  const [from, to] = [nameOf(fromBankAccountId), nameOf(toBankAccountId)];
  return {
    label: transferRowLabel[kind],
    accounts: Transfer.isAdjustment(kind) ? { corrected: from ?? to } : { from, to },
    amount: amountView(amountMinor),
    date: dmyDate(date),
    description,
  };
}
