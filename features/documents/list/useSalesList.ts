import { useMemo } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import { type DocFamily, docFamilyOf, familyInfo } from '../../shared/documents/docFamily';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { filterInUse } from '../../shared/documents/salesFilter';
import { periodBounds } from '../../shared/lists/periods';
import { useSettled } from '../../shared/lists/useSettled';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { useDocAccess } from '../useDocAccess';
import { useListState } from './listStore';
import { docRowTexts } from './rowTexts';
import { isTableDocType } from './salesColumns';
import type { SalesExportInput } from './salesExportPreset';
import { useListEditors } from './useListEditors';
import { useListFilter } from './useListFilter';
import { useListSelection } from './useListSelection';
import { useListTotals } from './useListTotals';
import { useSourceRows } from './useSourceRows';

const recordShortcuts = ['search.focus', 'record.edit', 'record.duplicate', 'record.delete', 'print.last'] as const;
export const salesListShortcuts = ['sale.new', ...recordShortcuts] as const;
export const purchasesListShortcuts = ['purchase.new', ...recordShortcuts] as const;

export interface SalesListArgs {
  readonly navigate: (path: string) => void;
  readonly family?: DocFamily;
  /** Absent means the main type of `family`. */
  readonly docType?: DocType;
}

export type SalesList = ReturnType<typeof useSalesList>;

/** The list of all documents of one type, on the sales or the purchases side. */
export function useSalesList(args: SalesListArgs) {
  const { navigate, family = docFamilyOf(args.docType ?? 'sale') } = args;
  const t = useT();
  const { companyId } = useCompanyData();
  const settings = useSaleSettings();
  const { fyStartMonth, loyaltyOn } = settings;
  const [stored, change] = useListState(args.docType ?? familyInfo(family).docType);
  const state = { ...stored, docType: args.docType ?? stored.docType, filter: filterInUse(stored.filter, settings) };
  const { docType, filter } = state;
  const { period, status, branchId, firmId, sort } = filter;

  const showsPrices = useDocAccess().maySeePrices(docType);
  const today = todayIso();
  const bounds = periodBounds(period, today, fyStartMonth, filter);
  const settledSearch = useSettled(filter.search);
  const search = filter.search && settledSearch;
  const columns = isTableDocType(docType) ? filter.columns : {};
  const listFilter = { companyId, docType, search, ...bounds, status, branchId, firmId, sort, columns };
  const input = { ...listFilter, hidesCosts: !showsPrices, today };

  // This query starts before the other queries of the list, so that the rows load first.
  const { rows, offset, isFetching, ...window } = useWindowedList({
    listKey: JSON.stringify(listFilter),
    windowQuery: (limit, start) => InvoiceRepository.invoicesQuery({ ...input, limit, offset: start }),
    mapWindow: InvoiceRepository.mapWindow,
    countQuery: InvoiceRepository.invoicesCountQuery(input),
  });
  const { read: links, sourceRowOf } = useSourceRows(rows, today);
  const filters = useListFilter(state, change, { ...settings, showsPrices });
  const selection = useListSelection(state, change, { rows, offset, today, fyStartMonth, ...filters });
  const texts = useMemo(() => docRowTexts(today, t, showsPrices), [today, t, showsPrices]);

  // An empty list may only mean that the month has just begun. This query tells whether there are documents of other
  // months.
  const isUnfilteredEmpty = window.isEmpty && !isFetching && !filters.filterActive;
  const anyDocument = useRecordQuery(
    isUnfilteredEmpty ? InvoiceRepository.invoicesQuery({ companyId, docType, today, limit: 1 }) : null,
    InvoiceRepository.mapRows,
  );
  const { error, retry } = allReads(window, links, anyDocument);
  const isAnyKnown = isUnfilteredEmpty && !anyDocument.isLoading && !anyDocument.error;
  const exportInput: SalesExportInput | null =
    showsPrices && isTableDocType(docType) ? { docType, ...bounds, branchId, firmId, columns } : null;

  return {
    docType,
    spec: DocTypeSpecs.of(docType),
    family,
    settings,
    /** If false, neither rows nor totals show any amount. */
    showsPrices,
    shortcutIds: family === 'purchases' ? purchasesListShortcuts : salesListShortcuts,
    ...window,
    isFetching,
    error,
    retry,
    /** Whether the company has no document of this type at all. */
    isFirstUse: isAnyKnown && anyDocument.data.length === 0,
    /** Whether the company has documents of this type, but none this month. */
    isEmptyMonth: isAnyKnown && anyDocument.data.length > 0,
    ...texts,
    /** The functions of `texts` once more, as one object that stays the same between renders, for memoized rows. */
    texts,
    sourceRowOf,
    bounds,
    ...filters,
    ...useListTotals({ input, period, loyaltyOn, rowsThere: !isFetching && showsPrices }),
    ...useListEditors(state, change, navigate),
    exportInput,
    exportKey: JSON.stringify(exportInput),
    ...selection,
    open(id: string) {
      selection.select(id);
      if (selection.presentation !== 'split') navigate(docPaths(docType).view(id));
    },
  };
}

export const usePurchasesList = (args: SalesListArgs) => useSalesList({ ...args, family: 'purchases' });
