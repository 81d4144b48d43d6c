import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import ExcelJS from 'exceljs';
import { onTestFinished } from 'vitest';
import type { TableName } from '@/data/schema/schema';
import type { CompanyDatabase } from '@/data/store/database';
import { openBooks } from '@/data/testing/books';
import { ServerCopy } from '@/data/testing/serverCopy';
import { type RowData, readRow, replaceRow } from '../../store/companyRows';
import { Store } from '../../store/store';
import { openTestShop, type TestShop } from '../../testing/testShop';
import type { DoReportJob } from '../engine/job';
import { ReportEngine } from '../engine/reportEngine';

// biome-ignore lint/suspicious/noExplicitAny: tests read replies of every shape.
export type Page = any;

/** Adds the summary of a page as `figures`, by id. */
export const withFigures = (page: Page): Page => ({
  ...page,
  figures: Object.fromEntries(page.summary.map(({ id, value }: Page) => [id, value])),
});

/**
 * Returns a function that copies rows from a device into the store. Each call copies the rows that the device has
 * written since the previous call. It skips the checks of an upload, which have their own tests.
 */
function sender(db: CompanyDatabase, { store, companyId }: TestShop) {
  const queue = new ServerCopy();
  return async () => {
    const uploads = await queue.receive(db);
    store.transaction(() => {
      for (const { table, id, columns } of uploads) {
        const name = table as TableName;
        const kept = Object.keys(queue.row(name, id)).length > 0;
        replaceRow(
          store,
          companyId,
          name,
          id,
          kept ? { ...readRow(store, companyId, name, id), ...(columns as RowData) } : null,
        );
      }
    });
  };
}

/** Opens the test shop with a device, and functions that run the service's reports on what the device has saved. */
export async function openReportShop(options?: Parameters<typeof openTestShop>[0]) {
  const [shop, books] = [await openTestShop(options), await openBooks()];
  const send = sender(books.db, shop);
  async function ask(path: string, body: unknown, token = shop.token): Promise<Response> {
    await send();
    return shop.service.app.request(`/v1/companies/${shop.companyId}/reports/${path}`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}` },
      body: JSON.stringify(body),
    });
  }
  async function run(id: string, params: Readonly<Record<string, string>>, more: object = {}, token?: string) {
    const response = await ask(id, { params, limit: 1000, ...more }, token);
    if (!response.ok) throw new Error(`${id}: ${await response.text()}`);
    return withFigures(await response.json());
  }
  const gstr1Json = async (params: Readonly<Record<string, string>>): Promise<Page> =>
    (await ask('gstr1/gst-export', { params, format: 'gst-json' })).json();
  return { ...shop, ...books, send, ask, run, gstr1Json };
}
export type ReportShop = Awaited<ReturnType<typeof openReportShop>>;

/**
 * Like `openReportShop`, but with the store and the reports' copy in files, as in the real service. The files are
 * deleted when the test ends.
 */
export async function openShopOnFile(reportsOf?: (storeFile: string) => DoReportJob) {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-reports-'));
  const store = new Store(join(folder, 'store.db'));
  const engine = new ReportEngine(store.file);
  onTestFinished(() => {
    engine.close();
    store.close();
    rmSync(folder, { recursive: true });
  });
  return {
    ...(await openReportShop({ store, reports: reportsOf?.(store.file) ?? ((job) => engine.do(job)) })),
    engine,
  };
}

/** The values of some columns, row by row. */
export const cellsIn = (rows: readonly Page[], ...columns: readonly string[]): unknown[][] =>
  rows.map((row) => columns.map((column) => row[column]));

/** The sheets of an Excel file by name, each as rows of cells. */
export async function sheetsOf(response: Response): Promise<Record<string, unknown[][]>> {
  const book = await new ExcelJS.Workbook().xlsx.load(await response.arrayBuffer());
  const cellsOf = (row: unknown) => Array.from((row ?? []) as unknown[], (cell) => cell ?? null).slice(1);
  return Object.fromEntries(
    book.worksheets.map((sheet) => [sheet.name, Array.from(sheet.getSheetValues(), cellsOf).slice(1)]),
  );
}
