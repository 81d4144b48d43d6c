import { type InfiniteData, useInfiniteQuery, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { NetworkError } from '@/core/api/errors';
import type { ReportParams, ReportResult } from '@/core/api/reports';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useSettled } from '../../shared/lists/useSettled';
import { askAnew } from './askAnew';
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

/** How long the last figures stay under another choice. Longer, and somebody would read them as the new period's. */
const LAST_FIGURES_MS = 1_000;

function nextOffset({ offset, rows, totalRows }: ReportResult): number | null {
  return rows.length > 0 && offset + rows.length < totalRows ? offset + rows.length : null;
}

/** An opening asks again for every page that the cache holds: after a long scroll that would be dozens. */
function useFirstPageKept(queryKey: ReturnType<typeof reportQueryKey>, cacheKey: string) {
  const client = useQueryClient();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text stands for the key, which is built in each render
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

/** The pages of a report as the service gives them; without a network, the last that this device has seen. */
export function useReportPages({ reportId, params, enabled, ownOnly }: PagesWanted) {
  const api = useApi();
  const { db, companyId } = useCompanyData();
  const queryKey = reportQueryKey(companyId, reportId, params);
  const cacheKey = reportCacheKey(companyId, reportId, params);
  const run = useInfiniteQuery({
    ...askAnew,
    queryKey,
    enabled,
    initialPageParam: 0,
    getNextPageParam: nextOffset,
    // A page must stay the very object whose time was noted.
    structuralSharing: false,
    // The rows of another view have other columns, and would show as empty cards.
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

  // What a member saw before their role was narrowed is no longer theirs to see.
  const mayShow = (page: ReportResult) => enabled && (!ownOnly || page.meta.ownOnly);
  const failure = enabled && !run.isFetching ? run.error : null;
  const offline = failure instanceof NetworkError;
  const settledKey = useSettled(cacheKey, LAST_FIGURES_MS);
  const first = run.isPlaceholderData && settledKey === cacheKey ? undefined : run.data?.pages[0];
  // What the service has just answered is shown, whatever this device believes of the role.
  const answered = enabled && run.isSuccess && !run.isFetching;
  const cached = first && (answered || mayShow(first));
  const whole = cached && (answered || firstPageTimes.has(first) || isWholeFirstPage(first));

  const needsCopy = offline && !whole;
  const copy = useQuery({
    queryKey: ['report-copy', cacheKey, run.errorUpdatedAt],
    queryFn: () => readStoredReport(db, cacheKey),
    enabled: needsCopy,
    gcTime: 0,
  });
  const stored = needsCopy && copy.data && mayShow(copy.data.result) ? copy.data : null;
  const readingCopy = needsCopy && copy.isPending;
  const fetched = whole || (cached && offline && !stored && !readingCopy) ? run.data?.pages : null;
  const pages = useMemo(() => fetched ?? (stored ? [stored.result] : noPages), [fetched, stored]);
  const rows = useMemo(() => pages.flatMap((page) => page.rows), [pages]);
  const [result = null] = pages;
  const hasMore = Boolean(whole) && run.hasNextPage && !run.isPlaceholderData;

  return {
    pages,
    rows,
    result,
    /** The rows answer the parameters before these, and stay only until their own are there. */
    outdated: result !== null && run.isPlaceholderData,
    isLoading: enabled && result === null && (!failure || readingCopy),
    isFetching: run.isFetching,
    offline: offline && !readingCopy,
    asOf: offline && result ? (stored?.savedAt ?? firstPageTimes.get(result) ?? result.meta.generatedAt) : null,
    failure: offline ? null : failure,
    hasMore,
    loadingMore: run.isFetchingNextPage,
    loadMore() {
      // It must not break off a new run: the next page would be joined to the old rows.
      if (hasMore) void run.fetchNextPage({ cancelRefetch: false });
    },
    refresh() {
      if (enabled) void run.refetch();
    },
  };
}
