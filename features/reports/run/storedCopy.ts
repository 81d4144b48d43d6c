import type { ReportParams, ReportResult } from '@/core/api/reports';
import { readReportCopy, writeReportCopy } from '@/data/reports/reportCache';
import type { CompanyDatabase } from '@/data/store/database';
import { valueRecord } from '../model/rowValues';

export const REPORT_PAGE_ROWS = 200;

/** Under it the query cache holds `{ pages, pageParams }`: the pages fetched so far, and their offsets. */
export const reportQueryKey = (companyId: string, reportId: string, params: ReportParams) =>
  ['report', companyId, reportId, params] as const;

/** When each first page came. The cache knows only when anything was last added to its entry. */
export const firstPageTimes = new WeakMap<ReportResult, string>();

export const reportCacheKey = (companyId: string, reportId: string, params: ReportParams): string =>
  [companyId, reportId, JSON.stringify(params)].join('|');

/** The assistant asks for single rows under the same key. Such a page would pass for the whole beginning of a report. */
export const isWholeFirstPage = ({ rows, totalRows }: ReportResult): boolean =>
  rows.length >= Math.min(REPORT_PAGE_ROWS, totalRows);

export interface StoredReport {
  readonly result: ReportResult;
  /** When it came from the service. */
  readonly savedAt: string;
}

/** Keeps a first page that has just been fetched. A report that could not be kept is shown all the same. */
export async function storeReport(db: CompanyDatabase, cacheKey: string, { result, savedAt }: StoredReport) {
  if (!isWholeFirstPage(result)) return;
  await writeReportCopy(db, cacheKey, { json: JSON.stringify(result), savedAt }).catch(() => {});
}

function isReportResult(value: unknown): value is ReportResult {
  const { rows, summary, sections, footer, meta, facets } = valueRecord(value);
  return [rows, summary, sections, footer].every(Array.isArray) && Boolean(meta && facets);
}

/** A copy that cannot be read counts as none. */
export async function readStoredReport(db: CompanyDatabase, cacheKey: string): Promise<StoredReport | null> {
  try {
    const copy = await readReportCopy(db, cacheKey);
    const result: unknown = copy && JSON.parse(copy.json);
    return copy && isReportResult(result) ? { result, savedAt: copy.savedAt } : null;
  } catch {
    return null;
  }
}
