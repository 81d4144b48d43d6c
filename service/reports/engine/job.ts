import type { ColumnFilters } from '@/data/store/columnFilter';
import type { Params } from './report';

/** A report request whose parameters and permissions were checked. */
export interface ReportQuestion {
  readonly companyId: string;
  readonly reportId: string;
  /**
   * The report's parameters and its `view`. For a member who may see only their own bills, `user_id` is set to that
   * member.
   */
  readonly params: Params;
  readonly filters: ColumnFilters;
  readonly seesCosts: boolean;
  readonly ownOnly: boolean;
  /** The time of the request, as an ISO string. */
  readonly at: string;
}

export interface PageWanted {
  readonly offset: number;
  readonly limit: number;
  readonly details: boolean;
}

/** The texts, columns and options of an Excel file. The texts are in the user's language. */
export interface WorkbookWanted {
  readonly title: string;
  readonly columns: readonly { readonly id: string; readonly label: string }[];
  readonly subtitle: string;
  readonly generated_label: string;
  readonly summary_labels: Readonly<Record<string, string>>;
  readonly value_labels: Readonly<Record<string, string>>;
  readonly options: readonly string[];
  readonly head: readonly { readonly label: string; readonly value: string }[];
}

export type ReportJob = ReportQuestion &
  (
    | { readonly kind: 'page'; readonly page: PageWanted }
    | { readonly kind: 'workbook'; readonly workbook: WorkbookWanted }
    | { readonly kind: 'gst-json' | 'gst-workbook' }
    | { readonly kind: 'gst-check'; readonly unitsAsOthers: boolean; readonly emptyStateIntra: boolean }
  );

/** Computes a job, and gives the body of the HTTP response. */
export type DoReportJob = (job: ReportJob) => Promise<Uint8Array>;
