import { apiPath } from './apiPath';
import type { ApiClient } from './client';

export type ReportRow = Readonly<Record<string, unknown>>;
export type ReportParams = Readonly<Record<string, string>>;

interface ReportColumn {
  readonly id: string;
  readonly type: string;
}

/** The parts of a report that are always in the service's answer, under the same names as here. */
interface ReportBody {
  readonly summary: readonly { readonly id: string; readonly type: string; readonly value: unknown }[];
  readonly columns: readonly ReportColumn[];
  readonly rows: readonly ReportRow[];
  readonly offset: number;
}

interface ReportExtras {
  readonly details: readonly ReportRow[];
  readonly facets: Readonly<Record<string, readonly unknown[]>>;
  readonly totals: ReportRow | null;
  readonly footer: readonly { readonly id: string; readonly column: string; readonly value: unknown }[];
  readonly sections: readonly {
    readonly id: string;
    readonly title: string;
    readonly columns: readonly ReportColumn[];
    readonly rows: readonly ReportRow[];
  }[];
}

/** One page of a report that the service computed. */
export interface ReportResult extends ReportBody, ReportExtras {
  readonly reportId: string;
  readonly meta: {
    readonly companyName: string;
    readonly gstin: string | null;
    readonly generatedAt: string;
    readonly params: ReportParams;
    readonly view: string | null;
    /** Whether the report covers only the user's own records. */
    readonly ownOnly: boolean;
  };
  /** Number of rows in the whole report, not only on this page. */
  readonly totalRows: number;
  readonly detailColumns: readonly ReportColumn[];
}

interface WireReport extends ReportBody, Partial<ReportExtras> {
  readonly report_id: string;
  readonly meta: {
    readonly company_name: string;
    readonly gstin?: string | null;
    readonly generated_at: string;
    readonly params: ReportParams;
    readonly view?: string | null;
    readonly own_only: boolean;
  };
  readonly total_rows: number;
  readonly detail_columns?: readonly ReportColumn[];
}

export const toReportResult = (wire: WireReport): ReportResult => ({
  reportId: wire.report_id,
  meta: {
    companyName: wire.meta.company_name,
    gstin: wire.meta.gstin ?? null,
    generatedAt: wire.meta.generated_at,
    params: wire.meta.params,
    view: wire.meta.view ?? null,
    ownOnly: wire.meta.own_only,
  },
  summary: wire.summary,
  columns: wire.columns,
  rows: wire.rows,
  totalRows: wire.total_rows,
  offset: wire.offset,
  details: wire.details ?? [],
  detailColumns: wire.detail_columns ?? [],
  facets: wire.facets ?? {},
  totals: wire.totals ?? null,
  footer: wire.footer ?? [],
  sections: wire.sections ?? [],
});

interface ReportExport {
  readonly params: ReportParams;
  readonly title: string;
  readonly columns: readonly { readonly id: string; readonly label: string }[];
  readonly subtitle?: string;
  readonly generatedLabel?: string;
  readonly summaryLabels: Readonly<Record<string, string>>;
  readonly valueLabels: Readonly<Record<string, string>>;
  readonly options?: readonly string[];
  readonly head?: readonly { readonly label: string; readonly value: string }[];
}

/** Calls for reports and GST return files. */
export const reportCalls = (client: ApiClient) => ({
  async listReports(companyId: string) {
    const { reports } = await client.request<{ reports: { id: string; own_only: boolean }[] }>({
      method: 'GET',
      path: apiPath`/v1/companies/${companyId}/reports`,
    });
    return reports.map(({ id, own_only }) => ({ id, ownOnly: own_only }));
  },

  async runReport(
    companyId: string,
    reportId: string,
    run: { params: ReportParams; offset?: number; limit?: number; details?: boolean },
  ) {
    const { params, offset = 0, limit = 200, details } = run;
    const body = { params, offset, limit, details: details || undefined };
    return toReportResult(
      await client.request({ method: 'POST', path: apiPath`/v1/companies/${companyId}/reports/${reportId}`, body }),
    );
  },

  async exportReport(companyId: string, reportId: string, reportExport: ReportExport) {
    return client.requestBytes({
      method: 'POST',
      path: apiPath`/v1/companies/${companyId}/reports/${reportId}/export`,
      body: {
        params: reportExport.params,
        title: reportExport.title,
        columns: reportExport.columns.map(({ id, label }) => ({ id, label })),
        subtitle: reportExport.subtitle || undefined,
        generated_label: reportExport.generatedLabel || undefined,
        summary_labels: reportExport.summaryLabels,
        value_labels: reportExport.valueLabels,
        options: reportExport.options,
        head: reportExport.head?.length ? reportExport.head.map(({ label, value }) => ({ label, value })) : undefined,
      },
    });
  },

  async exportGstReturn(
    companyId: string,
    reportId: string,
    { params, format }: { params: ReportParams; format: string },
  ) {
    const file = apiPath`/v1/companies/${companyId}/reports/${reportId}/gst-export`;
    return client.requestBytes({ method: 'POST', path: file, body: { params, format } });
  },
});
