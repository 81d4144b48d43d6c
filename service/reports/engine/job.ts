import type { ColumnFilters } from '@/data/store/columnFilter';
import type { Params } from './report';

/** A request whose input and rights were checked. */
export interface ReportQuestion {
  readonly companyId: string;
  readonly reportId: string;
  /** With the view, and for a member who sees only their own bills with their `user_id`. */
  readonly params: Params;
  readonly filters: ColumnFilters;
  readonly seesCosts: boolean;
  readonly ownOnly: boolean;
  /** When it was asked, as an ISO time. */
  readonly at: string;
}

export interface PageWanted {
  readonly offset: number;
  readonly limit: number;
  readonly details: boolean;
}

/** The words of a workbook, in the user's language. */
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

/** Gives the body of the reply, ready to be sent. */
export type DoReportJob = (job: ReportJob) => Promise<Uint8Array>;
