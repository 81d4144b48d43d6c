import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { useTxnList } from './useTxnList';

/** The cash balance, and all cash transactions. */
export function useCashInHand() {
  const { companyId } = useCompanyData();
  const balance = useRepoQuery(BankRepository.cashBalanceQuery(companyId), BankRepository.mapBalance);
  const { data: balanceMinor, isLoading, error, retry } = balance;
  return { balanceMinor, isLoading, error, retry, txns: useTxnList('cash', companyId) };
}
