import { useMemo, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import type { PlainMessageId } from '@/core/messages/useT';
import { type BankAccount, type BankAccountRow, BankInUseError, BankRepository } from '@/data/cashbank/bankRepository';
import { readQuery } from '@/data/store/readQuery';
import { useOpeningLock } from '../../shared/editing/openingLock';
import { attempt, type CommandResult, notPermitted, refusal } from '../../shared/editing/saveResult';
import { absAmount } from '../../shared/values/amounts';
import { useTxnList } from '../transactions/useTxnList';
import { useBankAccounts } from './useBankAccounts';

/** Searches by name and balance. Commas in the search text and the sign of the balance are ignored. */
function searchBanks(accounts: readonly BankAccountRow[], search: string): BankAccountRow[] {
  const text = search.trim().toLowerCase().replaceAll(',', '');
  return accounts.filter(
    ({ name, balanceMinor }) => name.toLowerCase().includes(text) || absAmount(balanceMinor).includes(text),
  );
}

/** The badges that tell whether a bank account's UPI QR code and details are printed on documents. */
export const bankBadges = (bank: BankAccount): PlainMessageId[] => [
  ...(bank.printUpiQr && bank.upiId ? (['bank_badgeOnline'] as const) : []),
  ...(bank.printDetails && bank.accountNo ? (['bank_badgePrinting'] as const) : []),
];

/**
 * The list of bank accounts, and the transactions of the account `bankId`. If the list does not contain this account,
 * the first one is used. If `bankId` is null, no transactions are read.
 */
export function useBanksScreen(bankId: string | null = null) {
  const { db, repos } = useCompanyData();
  const openingLock = useOpeningLock();
  const { accounts, isLoading, error, retry, canManage } = useBankAccounts();
  const [search, setSearch] = useState('');
  const banks = useMemo(() => searchBanks(accounts, search), [accounts, search]);
  const selected = banks.find(({ id }) => id === bankId) ?? banks[0] ?? null;
  const txns = useTxnList('bank', bankId === null ? null : (selected?.id ?? null));

  async function remove(id: string): Promise<CommandResult> {
    if (!canManage) return notPermitted;
    // Deleting an account also reverses its opening balance, which may be in a locked period.
    const opening = await readQuery(db, BankRepository.openingQuery(id), BankRepository.mapOpening);
    if (opening.amountMinor !== 0n && (opening.asOf ?? '') < openingLock) return refusal('err_openingLocked');
    return attempt(
      () => repos.banks.delete(id),
      (failure) => (failure instanceof BankInUseError ? 'bank_err_deleteInUse' : null),
    );
  }

  const empty = accounts.length === 0;
  return { isLoading, error, retry, canManage, banks, empty, search, setSearch, selected, remove, txns };
}
