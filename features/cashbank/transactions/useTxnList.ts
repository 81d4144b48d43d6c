import { useState } from 'react';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { type BankTxnFilter, isReadWhole } from '@/data/cashbank/bankTransactions';
import type { SqlQuery } from '@/data/store/sql';
import { useSettled } from '../../shared/lists/useSettled';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { useTxnFilters } from './useTxnFilters';

interface TxnQueries {
  readonly kinds: (id: string) => SqlQuery;
  readonly count: (id: string, filter: BankTxnFilter) => SqlQuery;
  readonly window: (id: string, limit: number, offset: number, filter: BankTxnFilter) => SqlQuery;
}

const queriesOf = {
  bank: {
    kinds: BankRepository.transactionKindsQuery,
    count: BankRepository.transactionsCountQuery,
    window: BankRepository.transactionsQuery,
  },
  cash: {
    kinds: BankRepository.cashKindsQuery,
    count: BankRepository.cashCountQuery,
    window: BankRepository.cashTransactionsQuery,
  },
} satisfies Record<string, TxnQueries>;

/**
 * A list of transactions. `id` is a bank account for "bank", and the company for "cash". If `id` is null, no query
 * runs.
 */
export function useTxnList(scope: keyof typeof queriesOf, id: string | null) {
  const queries = queriesOf[scope];
  const [rowsLoaded, setRowsLoaded] = useState(false);
  const kinds = useRepoQuery(id !== null && rowsLoaded ? queries.kinds(id) : null, BankRepository.mapKinds);
  const filters = useTxnFilters(kinds.data);
  const settledSearch = useSettled(filters.search.trim());
  const [search, setAskedSearch] = useState('');
  const filter = { ...filters.filter, search };
  const list = useWindowedList({
    listKey: JSON.stringify([id, filter]),
    windowQuery: (limit, offset) => queries.window(id ?? '', limit, offset, filter),
    mapWindow: BankRepository.mapTransactionWindow,
    countQuery: id === null ? null : queries.count(id, filter),
    countsItself: isReadWhole(filter),
  });
  // A running query cannot be cancelled, so a new search text waits until the last query has ended.
  if (settledSearch !== search && !list.isFetching) setAskedSearch(settledSearch);
  // The kinds of transaction are read after the rows. Their query takes long for a large account, and only the filter
  // needs them.
  if (id !== null && !rowsLoaded && !list.isLoading) setRowsLoaded(true);
  const { error, retry } = allReads(list, kinds);

  return {
    listKey: list.listKey,
    // The first rows can be loaded long before the total is known.
    total: Math.max(list.total, list.offset + list.rows.length),
    rowAt: list.rowAt,
    onVisible: list.setVisibleRange,
    isLoading: list.isLoading,
    error,
    retry,
    search: filters.search,
    setSearch: filters.setSearch,
    filters,
  };
}

export type TxnList = ReturnType<typeof useTxnList>;
