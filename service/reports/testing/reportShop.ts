import type { TableName } from '@/data/schema/schema';
import type { CompanyDatabase } from '@/data/store/database';
import { openBooks } from '@/data/testing/books';
import { ServerCopy } from '@/data/testing/serverCopy';
import { type RowData, readRow, replaceRow } from '../../store/companyRows';
import { openTestShop, type TestShop } from '../../testing/testShop';

// biome-ignore lint/suspicious/noExplicitAny: tests read replies of every shape.
export type Page = any;

/** A page with its figures by id. */
export const withFigures = (page: Page): Page => ({
  ...page,
  figures: Object.fromEntries(page.summary.map(({ id, value }: Page) => [id, value])),
});

/** Puts what a device has written since the last call into the store. What the service may refuse is tested elsewhere. */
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

/** The test shop with a device that trades in it, and the service's reports of that. */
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
  return { ...shop, ...books, send, ask, run };
}
export type ReportShop = Awaited<ReturnType<typeof openReportShop>>;
