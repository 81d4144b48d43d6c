import type { InfiniteData, QueryClient } from '@tanstack/react-query';
import { ApiError, NetworkError } from '@/core/api/errors';
import type { GarvelApi } from '@/core/api/garvelApi';
import type { ReportParams, ReportResult } from '@/core/api/reports';
import type { PlainMessageId } from '@/core/messages/useT';
import type { CompanyDatabase } from '@/data/store/database';
import { firstPageTimes, readStoredReport, reportCacheKey, reportQueryKey } from '../../reports/run/storedCopy';

export type ReportRunState =
  | { readonly status: 'idle' | 'loading' }
  /** `asOf` is the time when the shown copy was saved. Null for current figures. */
  | { readonly status: 'done'; readonly result: ReportResult; readonly asOf: string | null }
  | { readonly status: 'failed'; readonly message: PlainMessageId };

interface Sources {
  readonly api: Pick<GarvelApi, 'runReport'>;
  readonly queryClient: QueryClient;
  readonly db: CompanyDatabase;
  readonly companyId: string;
}

export interface CardRun {
  readonly report: string;
  readonly params: ReportParams;
  /** Whether the card needs rows, and not only the summary. */
  readonly ranks: boolean;
  /** Whether the member may only see their own bills. */
  readonly ownOnly: boolean;
}

/** Maximum age of a cached page that is shown as current figures. */
const FRESH_MS = 30_000;

/** Maximum number of rows that the service sends at once. */
export const RANKED_ROWS = 1000;

export function reportErrorMessage({ status }: Pick<ApiError, 'status'>): PlainMessageId {
  if (status === 404) return 'assistant_reportOff';
  if (status === 401 || status === 403) return 'assistant_notAllowed';
  if (status === 400 || status === 422) return 'assistant_reportBadParams';
  return status >= 500 ? 'assistant_reportServerError' : 'assistant_reportFailed';
}

function freshPage(queryClient: QueryClient, queryKey: readonly unknown[]): ReportResult | undefined {
  const queryState = queryClient.getQueryState<InfiniteData<ReportResult>>(queryKey);
  const first = queryState?.data?.pages[0];
  if (!first || queryState.isInvalidated) return undefined;
  const fetchedAt = firstPageTimes.get(first);
  const age = Date.now() - (fetchedAt ? Date.parse(fetchedAt) : queryState.dataUpdatedAt);
  return age >= 0 && age <= FRESH_MS ? first : undefined;
}

/**
 * Caches the page for the report's screen. `updatedAt: 0` marks the page as outdated, so that no card uses it as
 * current.
 */
function cacheForScreen(queryClient: QueryClient, queryKey: readonly unknown[], page: ReportResult): void {
  // An open report screen must keep its rows: this page often has only one.
  if (queryClient.getQueryCache().find({ queryKey })?.getObserversCount()) return;
  queryClient.setQueryData(queryKey, { pages: [page], pageParams: [0] }, { updatedAt: 0 });
}

/** Runs a report for a card. Offline, uses the copy that the report's screen has saved. Never throws. */
export async function runForCard(
  { api, queryClient, db, companyId }: Sources,
  { report, params, ranks, ownOnly }: CardRun,
): Promise<ReportRunState> {
  // A cached page may be from before the member's role was limited to their own bills.
  const maySee = ({ meta }: ReportResult) => !ownOnly || meta.ownOnly;
  const queryKey = reportQueryKey(companyId, report, params);
  const cached = freshPage(queryClient, queryKey);
  if (cached && maySee(cached) && (!ranks || cached.rows.length >= cached.totalRows)) {
    return { status: 'done', result: cached, asOf: null };
  }
  try {
    const result = await api.runReport(companyId, report, { params, offset: 0, limit: ranks ? RANKED_ROWS : 1 });
    cacheForScreen(queryClient, queryKey, result);
    return { status: 'done', result, asOf: null };
  } catch (error) {
    if (!(error instanceof NetworkError)) {
      return {
        status: 'failed',
        message: error instanceof ApiError ? reportErrorMessage(error) : 'assistant_reportFailed',
      };
    }
    const copy = await readStoredReport(db, reportCacheKey(companyId, report, params));
    return copy && maySee(copy.result)
      ? { status: 'done', result: copy.result, asOf: copy.savedAt }
      : { status: 'failed', message: 'assistant_reportOffline' };
  }
}
