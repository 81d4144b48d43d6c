import type { ReportParams, ReportResult } from '@/core/api/reports';
import { readReportCopy, writeReportCopy } from '@/data/reports/reportCache';
import type { CompanyDatabase } from '@/data/store/database';
import { valueRecord } from '../model/rowValues';

export const REPORT_PAGE_ROWS = 200;

/** Key in the query cache. The entry is `{ pages, pageParams }`: the pages fetched so far, and their offsets. */
export const reportQueryKey = (companyId: string, reportId: string, params: ReportParams) =>
  ['report', companyId, reportId, params] as const;

/**
 * The time at which the first page of each report was fetched. The query cache only stores when its entry last changed,
 * and loading another page changes the entry, too.
 */
export const firstPageTimes = new WeakMap<ReportResult, string>();

export const reportCacheKey = (companyId: string, reportId: string, params: ReportParams): string =>
  [companyId, reportId, JSON.stringify(params)].join('|');

/**
 * Whether a page has all rows that the report's screen loads at first. The assistant may have cached a page with a
 * single row under the same key, which must not be shown as the whole report.
 */
export const isWholeFirstPage = ({ rows, totalRows }: ReportResult): boolean =>
  rows.length >= Math.min(REPORT_PAGE_ROWS, totalRows);

export interface StoredReport {
  readonly result: ReportResult;
  /** The time at which the report was fetched from the service. */
  readonly savedAt: string;
}

/** Saves a report's first page for offline use. Errors are ignored, since the report itself can still be shown. */
export async function storeReport(db: CompanyDatabase, cacheKey: string, { result, savedAt }: StoredReport) {
  if (!isWholeFirstPage(result)) return;
  await writeReportCopy(db, cacheKey, { json: JSON.stringify(result), savedAt }).catch(() => {});
}

function isReportResult(value: unknown): value is ReportResult {
  const { rows, summary, sections, footer, meta, facets } = valueRecord(value);
  return [rows, summary, sections, footer].every(Array.isArray) && Boolean(meta && facets);
}

/** Returns null if there is no copy, or none that can be read. */
export async function readStoredReport(db: CompanyDatabase, cacheKey: string): Promise<StoredReport | null> {
  try {
    const copy = await readReportCopy(db, cacheKey);
    const result: unknown = copy && JSON.parse(copy.json);
    return copy && isReportResult(result) ? { result, savedAt: copy.savedAt } : null;
  } catch {
    return null;
  }
}
