import { useMemo, useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { BankTxnFilter } from '@/data/cashbank/bankTransactions';
import type { FilterColumn } from '../../shared/lists/columnFilters';
import { useColumnFilters } from '../../shared/lists/useColumnFilters';
import { txnKindLabel } from './txnText';

export const txnFilterColumns = ['type', 'name', 'date', 'amount'] as const;

export type TxnColumnId = (typeof txnFilterColumns)[number];

/**
 * Search, sort order and column filters for a list of transactions. `kinds` are the options of the type filter.
 * `onChange` is called after every change.
 */
export function useTxnFilters(kinds: readonly string[], onChange?: () => void) {
  const t = useT();
  const [search, setSearch] = useState('');
  const [oldestFirst, setOldestFirst] = useState(false);
  const cf = useColumnFilters(onChange);
  const filter = useMemo<BankTxnFilter>(
    () => ({ search, oldestFirst, columns: cf.filters }),
    [search, oldestFirst, cf.filters],
  );
  const columns = useMemo((): Readonly<Record<TxnColumnId, FilterColumn>> => {
    const options = kinds.flatMap((id) => {
      const label = txnKindLabel(id);
      return label ? [{ id, label: t(label) }] : [];
    });
    return {
      type: { id: 'type', label: 'bank_colType', kind: 'list', options },
      name: { id: 'name', label: 'bank_colName', kind: 'text' },
      date: { id: 'date', label: 'bank_colDate', kind: 'date' },
      amount: { id: 'amount', label: 'bank_colAmount', kind: 'number' },
    };
  }, [kinds, t]);

  return {
    filter,
    search,
    setSearch(text: string) {
      setSearch(text);
      onChange?.();
    },
    columns,
    order: txnFilterColumns,
    cf,
    oldestFirst,
    toggleSort() {
      setOldestFirst((last) => !last);
      onChange?.();
    },
    anyActive: cf.anyActive,
    clearAll: cf.clearAll,
  };
}

export type TxnFilters = ReturnType<typeof useTxnFilters>;
