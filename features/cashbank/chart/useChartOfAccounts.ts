import { useCallback, useMemo, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { AccountRepository } from '@/data/cashbank/accountRepository';
import type { SqlQuery } from '@/data/store/sql';
import { bookRights, Perm } from '@/domain/company/permissions';
import { buildChart } from '@/domain/ledger/chart';
import {
  type ChartFilter,
  chartFilters,
  chartRows,
  costRevealingKeys,
  defaultExpanded,
  expandableKeys,
} from './chartRows';
import { useNamedAccounts } from './systemAccounts';

/** The chart of accounts with balances, as the rows of a tree that can be searched, opened and closed. */
export function useChartOfAccounts() {
  const { companyId } = useCompanyData();
  const { can } = usePermissions();
  const allowed = bookRights.some(can);
  const showCost = can(Perm.costView);
  const ifAllowed = (query: (companyId: string) => SqlQuery) => (allowed ? query(companyId) : null);
  const { accountsQuery, ledgerBalancesQuery, partyBalancesQuery, bankBalancesQuery } = AccountRepository;
  const accounts = useRepoQuery(ifAllowed(accountsQuery), AccountRepository.mapAccounts);
  const named = useNamedAccounts(accounts.data);
  const { data: ids } = useRepoQuery(ifAllowed(accountsQuery), AccountRepository.mapAccountIds);
  const ledgers = useRepoQuery(ifAllowed(ledgerBalancesQuery), AccountRepository.mapLedgerBalances);
  const parties = useRepoQuery(ifAllowed(partyBalancesQuery), AccountRepository.mapPartyBalances);
  const banks = useRepoQuery(ifAllowed(bankBalancesQuery), AccountRepository.mapBankBalances);
  const read = allReads(accounts, ledgers, parties, banks);
  const complete = !read.isLoading && !read.error;
  const sections = useMemo(() => {
    const input = { accounts: named, ledgerBalances: ledgers.data, parties: parties.data, banks: banks.data };
    return complete ? buildChart(input) : [];
  }, [complete, named, ledgers.data, parties.data, banks.data]);

  const [filter, setFilter] = useState<ChartFilter>('all');
  const [search, setSearch] = useState('');
  // Null until the user opens or closes a node. Until then, `defaultExpanded` decides.
  const [chosen, setChosen] = useState<ReadonlySet<string> | null>(null);
  const expanded = useMemo(() => chosen ?? defaultExpanded(sections), [chosen, sections]);
  const hidden = useMemo(() => (showCost ? undefined : costRevealingKeys(sections)), [showCost, sections]);
  const rows = useMemo(
    () => chartRows(sections, { filter, search, expanded, hidden }),
    [sections, filter, search, expanded, hidden],
  );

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
    /** Whether the user may see the chart of accounts. If not, no accounts are read. */
    allowed,
    canManage: can(Perm.ledgerJournal),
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
