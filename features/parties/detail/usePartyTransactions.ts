import { useCallback, useMemo, useState } from 'react';
import { useToday } from '@/core/calendar/clock';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { PartyTransactions, type PartyTxnOptions } from '@/data/parties/partyTransactions';
import { Perm } from '@/domain/company/permissions';
import { maySeePrices } from '../../shared/documents/docFamily';
import { useColumnFilters } from '../../shared/lists/useColumnFilters';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { partyTxnColumns, partyTxnFilterColumns } from '../../shared/parties/partyTransactions';

type Sort = NonNullable<PartyTxnOptions['sort']> | null;

/** The sort order after a tap on a column: ascending, then descending, then the list's default. */
function nextSort(sort: Sort, column: string): Sort {
  if (sort?.column !== column) return { column, dir: 'asc' };
  return sort.dir === 'asc' ? { column, dir: 'desc' } : null;
}

const order = partyTxnColumns.map(({ id }) => id);

export type PartyTransactionList = ReturnType<typeof usePartyTransactions>;

/** The documents, payments and opening balance of one party. */
export function usePartyTransactions(partyId: string | null) {
  const t = useT();
  const { companyId } = useCompanyData();
  const { can } = usePermissions();
  const today = useToday();
  const [search, setSearch] = useState('');
  const [sort, setSort] = useState<Sort>(null);
  const cf = useColumnFilters();
  const columns = useMemo(() => partyTxnFilterColumns(t), [t]);

  const options = { search, sort, today, columns: cf.filters, hidesCosts: !can(Perm.costView) };
  const { setVisibleRange, ...list } = useWindowedList({
    listKey: JSON.stringify([partyId, options]),
    windowQuery: (limit, offset) => PartyTransactions.windowQuery(companyId, partyId ?? '', limit, offset, options),
    mapWindow: PartyTransactions.mapWindow,
    countQuery: partyId ? PartyTransactions.countQuery(companyId, partyId, options) : null,
  });

  return {
    ...list,
    /** Whether the user may see amounts on documents of this type. */
    maySeePrices: useCallback((docType: string) => maySeePrices(can, docType), [can]),
    onVisible: setVisibleRange,
    search,
    setSearch,
    order,
    columns,
    cf,
    sort,
    toggleSort: (column: string) => setSort((last) => nextSort(last, column)),
    anyActive: cf.anyActive || search.trim() !== '',
    clearAll() {
      cf.clearAll();
      setSearch('');
    },
  };
}
