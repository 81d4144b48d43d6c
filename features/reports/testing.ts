import { renderHook, waitFor } from '@testing-library/react';
import { expect, vi } from 'vitest';
import type { ReportParams, ReportRow } from '@/core/api/reports';
import { openTestScope, syncStatus } from '@/core/company/testing';
import type { FetchInit, Platform } from '@/core/device/platform';
import { changing, reply } from '@/core/testing';
import type { ReportPreset } from './run/reportChoices';
import { useReport } from './run/useReport';

export const may: ReportPreset = { from: '2026-05-01', to: '2026-05-31' };

interface Asked {
  /** The part of the URL after "reports/". */
  readonly call: string;
  readonly params: ReportParams;
  readonly offset: number;
  readonly limit: number;
  readonly [field: string]: unknown;
}

/** Sample sales, all on the same date. */
export const saleRows = (count: number, date = '2026-05-01'): ReportRow[] =>
  Array.from({ length: count }, (_, at) => ({
    date,
    number: `INV-${at + 1}`,
    party_name: 'Asha Stores',
    doc_type: 'sale',
    payment_types: [{ mode: 'cash' }],
    total: '2832.00',
    received: '832.00',
    balance: '2000.00',
    status: 'partial',
    ref: { kind: 'invoice', id: `bill-${at + 1}` },
  }));

/**
 * Opens a test company with a fake report service. Tests set its answers in `service`, and read from `print` and `save`
 * what was printed and saved.
 */
export async function openReportDesk({ role = 'owner', kind = 'android' as Platform['kind'] } = {}) {
  const service = {
    online: true,
    asked: [] as Asked[],
    rows: ({ from }: ReportParams): readonly ReportRow[] => saleRows(3, from),
    /** Additional fields for each response, named as in the API. */
    page: {} as object,
    review: {} as object,
    /** Called before each response. It can delay the response, or replace it. */
    before: (_asked: Asked): unknown => undefined,
  };

  async function fetch(url: string, { body }: FetchInit = {}) {
    if (!service.online || !url.includes('/reports/')) throw new TypeError('fetch failed');
    const asked: Asked = { call: url.split('/reports/')[1], ...JSON.parse(String(body)) };
    service.asked.push(asked);
    const instead = await service.before(asked);
    if (instead instanceof Response) return instead;
    if (asked.call.endsWith('export')) return reply(200, 'file');
    if (asked.call.endsWith('gst-errors')) {
      const clean = {
        counts: {},
        turnover_band: null,
        turnover_errors: [],
        firms: [],
        items: [],
        parties: [],
        invoices: [],
      };
      return reply(200, { ...clean, ...service.review });
    }
    const { call, params, offset, limit } = asked;
    const rows = service.rows(params);
    return reply(200, {
      report_id: call,
      meta: {
        company_name: 'Test shop',
        generated_at: '2026-06-01T04:30:00.000Z',
        params,
        own_only: role === 'biller',
      },
      summary: [],
      columns: [],
      rows: rows.slice(offset, offset + limit),
      total_rows: rows.length,
      offset,
      ...service.page,
    });
  }

  const print = { html: vi.fn(async (_html: string, _options: object) => {}), share: vi.fn() };
  const save = vi.fn(async (_bytes: Uint8Array, file: { fileName: string; mimeType: string }) => ({
    uri: '',
    ...file,
  }));
  const status = changing(syncStatus());
  const scope = await openTestScope({ role, status, platform: { kind, fetch, print, files: { save } } });
  const { wrapper, data } = scope;

  /** Simulates that all waiting changes have been uploaded. */
  const upload = () => data.db.execute('DELETE FROM ps_crud WHERE id > 0');
  await upload();

  async function open(reportId: string, preset: ReportPreset | null = may) {
    const navigate = vi.fn();
    const { result, unmount } = renderHook(() => useReport(reportId, { navigate }, preset), { wrapper });
    const settled = () => waitFor(() => expect(result.current).toMatchObject({ isLoading: false, isFetching: false }));
    await settled();
    return { report: () => result.current, settled, navigate, close: unmount };
  }

  return { ...scope, service, print, save, status, upload, open };
}
