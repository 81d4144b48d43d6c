import { type InfiniteData, useInfiniteQuery, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { NetworkError } from '@/core/api/errors';
import type { ReportParams, ReportResult } from '@/core/api/reports';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useSettled } from '../../shared/lists/useSettled';
import { reportQueryOptions } from './reportQueryOptions';
import {
  firstPageTimes,
  isWholeFirstPage,
  REPORT_PAGE_ROWS,
  readStoredReport,
  reportCacheKey,
  reportQueryKey,
  storeReport,
} from './storedCopy';

const noPages: readonly ReportResult[] = [];

/**
 * How long the last figures stay visible after other parameters are chosen. Any longer, and they could be taken for
 * those of the new period.
 */
const LAST_FIGURES_MS = 1_000;

function nextOffset({ offset, rows, totalRows }: ReportResult): number | null {
  return rows.length > 0 && offset + rows.length < totalRows ? offset + rows.length : null;
}

/**
 * Removes all pages but the first from the cache when the report closes or its parameters change. Otherwise all of them
 * would be loaded again the next time.
 */
function useFirstPageKept(queryKey: ReturnType<typeof reportQueryKey>, cacheKey: string) {
  const client = useQueryClient();
  // biome-ignore lint/correctness/useExhaustiveDependencies: `cacheKey` stands for `queryKey`, a new array in each render
  useEffect(
    () => () => {
      const { data, dataUpdatedAt } = client.getQueryState<InfiniteData<ReportResult>>(queryKey) ?? {};
      if (!data || data.pages.length < 2) return;
      client.setQueryData(queryKey, { pages: data.pages.slice(0, 1), pageParams: [0] }, { updatedAt: dataUpdatedAt });
    },
    [client, cacheKey],
  );
}

interface PagesWanted {
  readonly reportId: string;
  readonly params: ReportParams;
  readonly enabled: boolean;
  readonly ownOnly: boolean;
}

/** Loads the pages of a report from the service. Offline, it shows rows that this device has fetched before. */
export function useReportPages({ reportId, params, enabled, ownOnly }: PagesWanted) {
  const api = useApi();
  const { db, companyId } = useCompanyData();
  const queryKey = reportQueryKey(companyId, reportId, params);
  const cacheKey = reportCacheKey(companyId, reportId, params);
  const run = useInfiniteQuery({
    ...reportQueryOptions,
    queryKey,
    enabled,
    initialPageParam: 0,
    getNextPageParam: nextOffset,
    // `firstPageTimes` finds a page by its identity, which structural sharing would change.
    structuralSharing: false,
    // Keeps the previous rows on the screen while new ones load, except after a change of view: the new view has other
    // columns, for which the previous rows have no values.
    placeholderData: (kept, query) => (query?.queryKey[3].view === params.view ? kept : undefined),
    async queryFn({ pageParam: offset }) {
      const result = await api.runReport(companyId, reportId, { params, offset, limit: REPORT_PAGE_ROWS });
      if (offset === 0) {
        const savedAt = new Date().toISOString();
        firstPageTimes.set(result, savedAt);
        void storeReport(db, cacheKey, { result, savedAt });
      }
      return result;
    },
  });
  useFirstPageKept(queryKey, cacheKey);

  // A member whose role now allows only their own bills must not see cached pages with other members' bills.
  const mayShow = (page: ReportResult) => enabled && (!ownOnly || page.meta.ownOnly);
  const failure = enabled && !run.isFetching ? run.error : null;
  const offline = failure instanceof NetworkError;
  const settledKey = useSettled(cacheKey, LAST_FIGURES_MS);
  const first = run.isPlaceholderData && settledKey === cacheKey ? undefined : run.data?.pages[0];
  // A fresh response is always shown, since the service has checked the user's current permissions.
  const answered = enabled && run.isSuccess && !run.isFetching;
  const mayShowFirst = first && (answered || mayShow(first));
  const isFullPage = mayShowFirst && (answered || firstPageTimes.has(first) || isWholeFirstPage(first));

  const needsCopy = offline && !isFullPage;
  const copy = useQuery({
    queryKey: ['report-copy', cacheKey, run.errorUpdatedAt],
    queryFn: () => readStoredReport(db, cacheKey),
    enabled: needsCopy,
    gcTime: 0,
  });
  const stored = needsCopy && copy.data && mayShow(copy.data.result) ? copy.data : null;
  const readingCopy = needsCopy && copy.isPending;
  const fetched = isFullPage || (mayShowFirst && offline && !stored && !readingCopy) ? run.data?.pages : null;
  const pages = useMemo(() => fetched ?? (stored ? [stored.result] : noPages), [fetched, stored]);
  const rows = useMemo(() => pages.flatMap((page) => page.rows), [pages]);
  const [result = null] = pages;
  const hasMore = Boolean(isFullPage) && run.hasNextPage && !run.isPlaceholderData;

  return {
    pages,
    rows,
    result,
    /** True while the rows still belong to the previous parameters, because the new ones are loading. */
    outdated: result !== null && run.isPlaceholderData,
    isLoading: enabled && result === null && (!failure || readingCopy),
    isFetching: run.isFetching,
    offline: offline && !readingCopy,
    asOf: offline && result ? (stored?.savedAt ?? firstPageTimes.get(result) ?? result.meta.generatedAt) : null,
    failure: offline ? null : failure,
    hasMore,
    loadingMore: run.isFetchingNextPage,
    loadMore() {
      // Must not cancel a refresh that is under way: the next page would be added to the old rows.
      if (hasMore) void run.fetchNextPage({ cancelRefetch: false });
    },
    refresh() {
      if (enabled) void run.refetch();
    },
  };
}
