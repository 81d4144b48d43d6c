import { useCallback, useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { Perm } from '@/domain/company/permissions';
import { printedBanksFor } from './printedBanks';

export type { BankAccountRow } from '@/data/cashbank/bankRepository';

const none: never[] = [];

/**
 * The company's bank accounts, sorted by name, with their balances and the firms on whose documents they are printed.
 */
export function useBankAccounts() {
  const { companyId } = useCompanyData();
  const banks = useRepoQuery(BankRepository.banksQuery(companyId), BankRepository.mapBanks);
  const prints = useRepoQuery(BankRepository.printFirmsQuery(companyId), BankRepository.mapPrintFirms);
  const canManage = useCan(Perm.cashbankBanks);
  const { isLoading, error } = allReads(banks, prints);
  const accounts = isLoading ? none : banks.data;
  const printFirms = isLoading ? none : prints.data;
  // Must keep its identity: a new function renders the printed page of a document again.
  const printedFor = useCallback(
    (firmId: string | null | undefined) => printedBanksFor(accounts, printFirms, firmId),
    [accounts, printFirms],
  );

  return useMemo(() => {
    const retry = () => {
      banks.retry();
      prints.retry();
    };
    return { accounts, printFirms, printedFor, isLoading, error, retry, canManage };
  }, [accounts, printFirms, printedFor, isLoading, error, banks.retry, prints.retry, canManage]);
}
