import type { PlainMessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { ColumnFilters } from '@/data/store/columnFilter';
import type { DateRange, PeriodId } from '../lists/periods';
import type { SaleStatus } from './saleStatus';

type SalesSort = 'date' | 'number' | 'amount';
type SaleStatusChoice = Exclude<SaleStatus, 'partial'> | 'all';

export const saleStatusOptions: readonly {
  readonly id: SaleStatusChoice;
  readonly label: PlainMessageId;
  readonly icon?: IconName;
}[] = [
  { id: 'all', label: 'sales_statusAll' },
  { id: 'unpaid', label: 'sales_statusUnpaid', icon: 'clock' },
  { id: 'overdue', label: 'sales_statusOverdue', icon: 'alert' },
  { id: 'paid', label: 'sales_statusPaid', icon: 'check' },
  { id: 'cancelled', label: 'sales_statusCancelled', icon: 'x' },
];

export const salesSortOptions: readonly { readonly id: SalesSort; readonly label: PlainMessageId }[] = [
  { id: 'date', label: 'sales_sortDate' },
  { id: 'number', label: 'sales_sortNumber' },
  { id: 'amount', label: 'sales_sortAmount' },
];

/** The filter and sort order of a list of documents. `from` and `to` only apply to the period "custom". */
export interface SalesFilter extends DateRange {
  readonly search: string;
  readonly period: PeriodId;
  readonly status: SaleStatusChoice;
  readonly branchId: string | null;
  readonly firmId: string | null;
  readonly sort: SalesSort;
  readonly columns: ColumnFilters;
}

export const defaultSalesFilter: SalesFilter = {
  search: '',
  period: 'month',
  from: null,
  to: null,
  status: 'all',
  branchId: null,
  firmId: null,
  sort: 'date',
  columns: {},
};

/**
 * Leaves out the filters by godown and by loyalty points if the company has switched these off. The list no longer shows
 * such a filter, so its user could not remove it.
 */
export function filterInUse(
  filter: SalesFilter,
  { godowns, loyaltyOn }: { readonly godowns: boolean; readonly loyaltyOn: boolean },
): SalesFilter {
  const { branchId, columns } = filter;
  const { loyalty, ...otherColumns } = columns;
  if ((godowns || !branchId) && (loyaltyOn || !loyalty)) return filter;
  return { ...filter, branchId: godowns ? branchId : null, columns: loyaltyOn ? columns : otherColumns };
}

/** Whether the filter differs from the default. The sort order does not count. */
export function isSalesFilterActive({ search, period, status, branchId, firmId, columns }: SalesFilter): boolean {
  return Boolean(
    search.trim() ||
      period !== defaultSalesFilter.period ||
      status !== defaultSalesFilter.status ||
      branchId ||
      firmId ||
      Object.values(columns).some(Boolean),
  );
}
