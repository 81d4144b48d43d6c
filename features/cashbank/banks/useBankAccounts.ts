import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { Perm } from '@/domain/company/permissions';
import { printedBanksFor } from './printedBanks';

/** The company's bank accounts by name, with their balances and what they print. */
export function useBankAccounts() {
  const { companyId } = useCompanyData();
  const banks = useRepoQuery(BankRepository.banksQuery(companyId), BankRepository.mapBanks);
  const prints = useRepoQuery(BankRepository.printFirmsQuery(companyId), BankRepository.mapPrintFirms);
  const canManage = useCan(Perm.cashbankBanks);
  const isLoading = banks.isLoading || prints.isLoading;
  const error = banks.error ?? prints.error;

  // A document's page is made anew whenever `printedFor` is another function.
  return useMemo(() => {
    const accounts = isLoading ? [] : banks.data;
    const printFirms = isLoading ? [] : prints.data;
    const printedFor = (firmId: string | null | undefined) => printedBanksFor(accounts, printFirms, firmId);
    return { accounts, printFirms, printedFor, isLoading, error, canManage };
  }, [banks.data, prints.data, isLoading, error, canManage]);
}
