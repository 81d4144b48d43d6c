/*
 * Turns the stored filter of a document list into everything its filter controls need: current
 * values, setters, and the choices that fit the type of document and the user. Values live in the
 * list's store and every setter goes through one update function; only the column being edited is
 * local to the screen. Sales and purchases filter by table columns, whereas other types use a list
 * of statuses or none. Settings and the right to see prices narrow the choices that are offered,
 * without changing the stored filter here.
 */
import { useMemo, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { BankRepository } from '@/data/cashbank/bankRepository';
import type { ColumnFilter } from '@/data/store/columnFilter';
import { Conversion } from '@/domain/documents/conversion';
import { isReturn } from '../../shared/documents/docFamily';
import type { SaleSettings } from '../../shared/documents/saleSettings';
import { openReturn } from '../../shared/documents/saleStatus';
import {
  defaultSalesFilter,
  isSalesFilterActive,
  type SalesFilter,
  saleStatusOptions,
  salesSortOptions,
} from '../../shared/documents/salesFilter';
import { useFirmFilter } from '../../shared/lists/firmFilter';
import { type PeriodId, periodOptions } from '../../shared/lists/periods';
import { useBranches } from '../../stock/godowns/useBranches';
import type { ChangeList, SalesListState } from './listStore';
import {
  isTableDocType,
  type SalesColumnId,
  salesColumnLabel,
  salesFilterColumns,
  salesTableColumns,
} from './salesColumns';

function statusOptionsOf(docType: string) {
  // Tables filter by their status column instead.
  if (Conversion.isSource(docType) || isTableDocType(docType)) return [];
  if (!isReturn(docType)) return saleStatusOptions;
  // A return has no due date, and is deleted rather than cancelled.
  return saleStatusOptions
    .filter(({ id }) => id !== 'overdue' && id !== 'cancelled')
    .map((option) => (option.id === 'unpaid' ? { ...option, ...openReturn } : option));
}

type Shown = Pick<SaleSettings, 'godowns' | 'loyaltyOn'> & { readonly showsPrices: boolean };

/** Hidden from users who may not see prices: filtering or sorting by an amount would reveal it. */
const amountColumns: ReadonlySet<string> = new Set(['amount', 'balance']);

/** The filters and the sort order of a list of documents. */
export function useListFilter(state: SalesListState, change: ChangeList, { godowns, loyaltyOn, showsPrices }: Shown) {
  const { docType, filter } = state;
  const t = useT();
  const { companyId } = useCompanyData();
  const { all: branches } = useBranches();
  const firmFilter = useFirmFilter();
  // Kept outside the store, so an open filter sheet does not come back when the screen is mounted
  // again.
  const [editedColumn, editColumn] = useState<SalesColumnId | null>(null);
  const table = isTableDocType(docType);
  const { columns } = filter;
  // The bank accounts are read only if the filter by payment type needs them: their query adds up all entries of each
  // account.
  const needsBanks = editedColumn === 'payment_type' || columns.payment_type !== undefined;
  const banks = useRepoQuery(needsBanks ? BankRepository.banksQuery(companyId) : null, BankRepository.mapBanks).data;

  // Reads the filter at the moment of the change, so two setters called in a row both take effect.
  // The store merges only its top level, which is why the other fields of the filter have to be
  // copied along.
  const update = (next: (last: SalesFilter) => Partial<SalesFilter>) =>
    change((last) => ({ filter: { ...last.filter, ...next(last.filter) } }));
  const set = (fields: Partial<SalesFilter>) => update(() => fields);
  // Counts keys and not values: a removed filter must leave no key behind, or it would still be
  // counted.
  const count = Object.keys(columns).length;

  const isShown = (id: string) => showsPrices || !amountColumns.has(id);
  // Branches are offered only if godowns are on and there are at least two to choose from.
  return {
    filter,
    filterActive: isSalesFilterActive(filter),
    setSearch: (search: string) => set({ search }),
    setPeriod: (period: PeriodId) => set({ period }),
    // Sets period and bounds in one change, so that no render sees the custom period with the
    // former bounds.
    setCustomRange: (from: string, to: string) => set({ period: 'custom', from, to }),
    setStatus: (status: SalesFilter['status']) => set({ status }),
    setBranch: (branchId: string | null) => set({ branchId }),
    setFirm: (firmId: string | null) => set({ firmId }),
    setSort: (sort: SalesFilter['sort']) => set({ sort }),
    // The sort order is kept, as it hides no documents.
    clearFilters: () => update(({ sort }) => ({ ...defaultSalesFilter, sort })),
    periodOptions,
    statusOptions: statusOptionsOf(docType),
    sortOptions: salesSortOptions.filter(({ id }) => isShown(id)),
    branches: godowns && branches.length > 1 ? branches : [],
    firmFilter,

    table,
    tableColumns: table ? salesTableColumns(docType, loyaltyOn).filter(isShown) : [],
    columnLabel: (id: SalesColumnId) => salesColumnLabel(id, docType),
    filterColumns: useMemo(() => salesFilterColumns(docType, t, banks), [docType, t, banks]),
    /** The column whose filter sheet is open. Null while none is. */
    editedColumn,
    editColumn,
    cf: {
      filters: columns,
      get: (id: string): ColumnFilter | undefined => columns[id],
      active: (id: string) => columns[id] !== undefined,
      anyActive: count > 0,
      count,
      // Takes the column out first and puts it back only if there is a new filter. With filters on
      // amount and due, setting amount to null leaves just due, and the count falls from 2 to 1.
      set: (id: string, next?: ColumnFilter | null) =>
        update(({ columns: { [id]: _, ...others } }) => ({ columns: next ? { ...others, [id]: next } : others })),
      clearAll: () => set({ columns: {} }),
    },
  };
}
