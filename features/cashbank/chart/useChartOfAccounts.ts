import { useCallback, useMemo, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { AccountRepository } from '@/data/cashbank/accountRepository';
import { Perm } from '@/domain/company/permissions';
import { buildChart } from '@/domain/ledger/chart';
import { type ChartFilter, chartFilters, chartRows, defaultExpanded, expandableKeys } from './chartRows';

/** Every account of the books with its balance, as the rows of a tree that is searched, opened and closed. */
export function useChartOfAccounts() {
  const { companyId } = useCompanyData();
  const canManage = useCan(Perm.ledgerJournal);
  const accounts = useRepoQuery(AccountRepository.accountsQuery(companyId), AccountRepository.mapAccounts);
  const { data: ids } = useRepoQuery(AccountRepository.accountsQuery(companyId), AccountRepository.mapAccountIds);
  const ledgers = useRepoQuery(AccountRepository.ledgerBalancesQuery(companyId), AccountRepository.mapLedgerBalances);
  const parties = useRepoQuery(AccountRepository.partyBalancesQuery(companyId), AccountRepository.mapPartyBalances);
  const banks = useRepoQuery(AccountRepository.bankBalancesQuery(companyId), AccountRepository.mapBankBalances);
  const read = allReads(accounts, ledgers, parties, banks);
  const complete = !read.isLoading && !read.error;
  const sections = useMemo(() => {
    const input = { accounts: accounts.data, ledgerBalances: ledgers.data, parties: parties.data, banks: banks.data };
    return complete ? buildChart(input) : [];
  }, [complete, accounts.data, ledgers.data, parties.data, banks.data]);

  const [filter, setFilter] = useState<ChartFilter>('all');
  const [search, setSearch] = useState('');
  // Until the user opens or closes something, what is open follows the accounts.
  const [chosen, setChosen] = useState<ReadonlySet<string> | null>(null);
  const expanded = useMemo(() => chosen ?? defaultExpanded(sections), [chosen, sections]);
  const rows = useMemo(() => chartRows(sections, { filter, search, expanded }), [sections, filter, search, expanded]);

  const toggle = useCallback(
    (key: string) =>
      setChosen((last) => {
        const next = new Set(last ?? defaultExpanded(sections));
        if (!next.delete(key)) next.add(key);
        return next;
      }),
    [sections],
  );
  const idForCode = useCallback((code: string) => ids.get(code), [ids]);

  return {
    ...read,
    canManage,
    idForCode,
    filters: chartFilters,
    filter,
    setFilter,
    search,
    setSearch,
    rows,
    toggle,
    expandAll: () => setChosen(expandableKeys(sections)),
    collapseAll: () => setChosen(new Set()),
  };
}
