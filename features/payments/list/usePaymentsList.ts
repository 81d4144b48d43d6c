import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { PaymentListRow } from '@/data/payments/paymentList';
import { PaymentRepository } from '@/data/payments/paymentRepository';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useFirmFilter } from '../../shared/lists/firmFilter';
import { type PeriodId, periodBounds, periodOptions } from '../../shared/lists/periods';
import { useRowSelection } from '../../shared/lists/useRowSelection';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { paymentTypesOf, receiptModeOption, receiptModeOptions } from '../../shared/payments/paymentModes';
import {
  defaultPaymentsFilter,
  isPaymentsFilterActive,
  type PaymentsFilter,
} from '../../shared/payments/paymentsFilter';
import { receiptStatus } from '../../shared/payments/receiptStatus';
import { amountView } from '../../shared/values/amounts';
import { type PaymentActionsOptions, usePaymentActions } from '../usePaymentActions';
import { usePaymentsListState } from './paymentsListStore';

const onEitherList = ['search.focus', 'record.edit', 'record.delete', 'print.last'] as const;
export const paymentsListShortcuts = ['payment.new', ...onEitherList] as const;
export const paymentsOutListShortcuts = ['paymentOut.new', ...onEitherList] as const;

export type ListedPayment = PaymentListRow;

/** The texts in the row of a payment. */
export const paymentRowTexts = {
  statusOf: receiptStatus,
  modeOf: (row: ListedPayment) => receiptModeOption(row.mode),
  paymentTypesOf,
  amountOf: (row: ListedPayment) => amountView(row.amountMinor),
};

export type PaymentsList = ReturnType<typeof usePaymentsList>;

/** The list of payments received or made, with its totals. The filter is kept when the screen closes. */
export function usePaymentsList({ kind = 'in', navigate }: PaymentActionsOptions = {}) {
  const { companyId } = useCompanyData();
  const [state, change] = usePaymentsListState(kind);
  const { filter } = state;
  const actions = usePaymentActions({ kind, navigate });

  const bounds = periodBounds(filter.period, todayIso(), useSaleSettings().fyStartMonth, filter);
  const { mode, firmId } = filter;
  const search = filter.search.trim();
  const listFilter = { companyId, kind, search, mode, firmId, ...bounds };
  const list = useWindowedList({
    listKey: [companyId, kind, search, bounds.from, bounds.to, mode ?? '*', firmId ?? '*'].join('|'),
    windowQuery: (limit, offset) => PaymentRepository.paymentsQuery({ ...listFilter, limit, offset }),
    mapWindow: PaymentRepository.mapWindow,
    countQuery: PaymentRepository.paymentsCountQuery(listFilter),
  });
  const totals = useRepoQuery(PaymentRepository.totalsQuery(listFilter), PaymentRepository.mapTotals);
  const anyPayment = useRepoQuery(
    PaymentRepository.paymentsQuery({ companyId, kind, limit: 1 }),
    PaymentRepository.mapWindow,
  );
  const read = allReads(list, totals, anyPayment);

  const filterActive = isPaymentsFilterActive(filter);
  const isEmpty = list.isEmpty && !read.isLoading && !read.error;
  const set = (fields: Partial<PaymentsFilter>) => change((last) => ({ filter: { ...last.filter, ...fields } }));
  const clearFilters = () => set(defaultPaymentsFilter);
  const selection = useRowSelection(state, change, { ...list, filterActive, clearFilters });
  const { selectedId, select } = selection;

  return {
    ...list,
    ...read,
    ...paymentRowTexts,
    isFetching: list.isFetching || totals.isFetching,
    kind,
    totals: {
      count: totals.data.count,
      received: amountView(totals.data.receivedMinor),
      unused: amountView(totals.data.unusedMinor),
    },
    isEmpty,
    /** True if the company has no payments of this kind and no filter is set. */
    isFirstUse: isEmpty && !filterActive && anyPayment.data.rows.length === 0,
    /** True if there are payments, but none this month, and no filter is set. */
    isEmptyMonth: isEmpty && !filterActive && anyPayment.data.rows.length > 0,

    filter,
    bounds,
    filterActive,
    periodOptions,
    modeOptions: receiptModeOptions,
    firmFilter: useFirmFilter(),
    setSearch: (search: string) => set({ search }),
    setPeriod: (period: PeriodId) => set({ period }),
    setCustomRange: (from: string, to: string) => set({ period: 'custom', from, to }),
    setMode: (mode: PaymentsFilter['mode']) => set({ mode }),
    setFirm: (firmId: string | null) => set({ firmId }),
    clearFilters,

    ...selection,
    onSaved: select,
    shortcutIds: kind === 'out' ? paymentsOutListShortcuts : paymentsListShortcuts,

    actions,
    canCreate: actions.access.canCreate,
    open(id: string) {
      select(id);
      actions.view({ id });
    },
    openNew: () => actions.receive(),
    openEdit: (id = selectedId) => void (id && actions.edit({ id })),
    openPrint: (id = selectedId) => void (id && actions.print({ id })),
  };
}
