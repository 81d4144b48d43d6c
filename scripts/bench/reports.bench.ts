// Measures the printed page of a long report, the loading of each further page of rows, and how 10,000 rows scroll in a
// browser.
import { type ReportParams, toReportResult } from '@/core/api/reports';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { reply } from '@/core/testing';
import type { ReportDef } from '@/domain/reports/reportDef';
import { reportDef } from '@/features/reports/model/reportDefs';
import { rowCell } from '@/features/reports/model/rowCell';
import type { OutputJob } from '@/features/reports/output/outputJob';
import { printedReport } from '@/features/reports/output/printedReport';
import { useReport } from '@/features/reports/run/useReport';
import { renderReportHtml } from '@/printing/reports/reportPage';
import { buildWeb } from '../build.mjs';
import { closeBrowser } from '../rig/browser';
import { browserFile } from '../rig/browserFile';
import { closeShops, openShop } from '../rig/shop';
import { measure } from './measure';
import { closeModelWindow, mountModel } from './mountModel';
import { measureScrolling } from './ride';

const ROWS = 10_000;

/**
 * The amounts agree for every row: total less received is the balance. For row 1 that is 2001.50 -
 * 832.00 = 1169.50.
 */
const sale = (n: number) => ({
  date: '2026-05-01',
  number: `INV-${n}`,
  party_name: `Customer ${n}`,
  doc_type: 'sale',
  payment_types: [{ mode: 'cash' }],
  total: `${2000 + n}.50`,
  received: '832.00',
  balance: `${1168 + n}.50`,
  status: 'partial',
  ref: { kind: 'invoice', id: `bill-${n}` },
});

/**
 * Answers like the service for any slice of the rows, and all three parts below use it. The last
 * slice is cut short: offset 9,900 with limit 200 gives 100 rows, numbered from INV-9901. Past the
 * end the list is empty.
 */
const wirePage = ({ params, offset, limit }: { params: ReportParams; offset: number; limit: number }) => ({
  report_id: 'sale',
  meta: { company_name: 'Shanti Stores', generated_at: '2026-06-01T04:30:00Z', params, own_only: false },
  summary: [],
  columns: [],
  rows: Array.from({ length: Math.min(limit, ROWS - offset) }, (_, at) => sale(offset + at + 1)),
  total_rows: ROWS,
  offset,
});

async function printing() {
  const { t } = createFormatter('en', english);
  const def = reportDef('sale') as ReportDef;
  const columns = def.columns.filter(({ export_only }) => !export_only);
  const page = toReportResult(wirePage({ params: {}, offset: 0, limit: 2000 }));
  // Holds just the fields set here and is cast to the full type, so a new field that
  // `printedReport` reads has to be added by hand.
  const job = { def, t, view: null, exportColumns: def.columns, subtitle: '', party: null } as unknown as OutputJob;
  // The baseline only works out the text of each cell, so the ratio shows the cost of building the
  // page around it.
  await measure(
    'the printed page of 2000 sales',
    () => renderReportHtml(printedReport(job, page, page.rows, ['status'])),
    () => page.rows.map((row) => columns.map((column) => rowCell(column, row, { t }).text)),
  );
}

async function paging() {
  // Ignores the address and answers every request with a page of the report, cut by the offset and
  // limit in the body.
  const fetch = async (_: string, init?: { body?: unknown }) => reply(200, wirePage(JSON.parse(String(init?.body))));
  const { wrapper, core } = await openTestScope({ platform: { fetch } });
  // Disables the timers that remove unused reports from the cache.
  core.queryClient.setQueryDefaults([], { gcTime: Infinity });
  const times: number[][] = [];
  for (let run = 0; run < 9; run++) {
    // Without this, the next run would find the pages of the last one in the cache and have
    // nothing to load.
    core.queryClient.clear();
    const screen = mountModel(wrapper, () => useReport('sale'));
    await screen.until(({ hasMore, isFetching }) => hasMore && !isFetching);
    const pages: number[] = [];
    while (screen.model().hasMore) {
      // The row count is taken before `loadMore`, because more rows than that is the sign that the
      // page has arrived and been drawn.
      const [start, before] = [performance.now(), screen.model().rows.length];
      screen.model().loadMore();
      await screen.until(({ rows }) => rows.length > before);
      pages.push(performance.now() - start);
    }
    times.push(pages);
    screen.close();
  }
  // For the first and the last page loaded, collects the times of all nine runs, sorts them and
  // takes index 4, the median. Changing the number of runs means changing this index.
  const [first = 0, last = 0] = [0, -1].map((at) => times.map((pages) => pages.at(at) ?? 0).sort((a, b) => a - b)[4]);
  console.log(`the fiftieth page: ${last.toFixed(2)} ms, the first after the opening ${first.toFixed(2)} ms`);
}

async function scrolling() {
  await buildWeb();
  const { page } = await openShop({ width: 412, path: '/reports' });
  // The route is set before the report is opened, so that even its first page comes from
  // `wirePage`. The limits and offsets are those the app sends.
  await page
    .context()
    .route('**/v1/companies/*/reports/sale', (route) =>
      route.fulfill({ json: wirePage(route.request().postDataJSON()) }),
    );
  await page.getByRole('button', { name: 'Sale report', exact: true }).click();
  await page.getByText('INV-1 ·').waitFor();
  // Wheel events go to whatever is under the pointer, so it has to be over the list first.
  await page.mouse.move(200, 500);
  const allLoaded = page.getByText(/^10,?000 of 10,?000$/);
  // `count` answers at once instead of waiting, so the wheel keeps turning and each stretch of new
  // rows is scrolled through until all 10,000 are loaded.
  while (!(await allLoaded.count())) await page.mouse.wheel(0, 100_000);
  await page.mouse.wheel(0, -10_000_000);
  // The measurement must start at the top with every row loaded, so that it times scrolling and
  // not loading.
  await page.getByText('INV-1 ·').waitFor();
  await measureScrolling('scrolling a report', page, 'button:has(span)');
}

await printing();
await paging();
// The view models are done, so the simulated window can go before the part that uses a real
// browser.
await closeModelWindow();
// Without a browser the first two parts still count, and only the scrolling is left out.
if (!browserFile) console.log('reports: no Chromium here; name one in KELVARA_CHROMIUM');
else await scrolling().finally(() => closeBrowser().then(closeShops));
// Ends the process even if timers are still running, e.g. those of a cache.
process.exit();
