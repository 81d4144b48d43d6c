/*
 * Runs a real service and a shop's device against each other, and checks that later changes to
 * items, parties and settings leave the reports of past months as they were. Changes are written
 * to the device's own database, while reports are read from the service, so each change goes
 * through `sendWhile` before the reports are read again. A first reading is the standard for all
 * later ones, and today's stock value shows that the service has taken in the change.
 */
import { mkdtempSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createRepos } from '@/core/company/repos';
import { indiaTime } from '@/data/store/indiaTime';
import { openNewShop } from '@/scripts/demo/device';
import { Machines } from '@/scripts/rig/processes';
import { counterOf, fillSmallShop } from '@/scripts/rig/smallShop';
import { movedPages, pagesOf } from '@/service/reports/testing/pastReports';
import { withFigures } from '@/service/reports/testing/reportShop';
import type { Reports } from '@/service/reports/testing/ties';

test('a running service updates its report copy after each change, and its reports of a closed month stay the same', async ({
  onTestFinished,
}) => {
  const machines = new Machines();
  onTestFinished(() => machines.end());
  const { url: baseUrl } = await machines.startService();
  const folder = mkdtempSync(join(machines.folder, 'shop-'));
  const account = { email: 'asha@example.in', password: 'a long password', name: 'Shanti Stores' };
  const { api, open, sendWhile, close } = await openNewShop({
    ...account,
    baseUrl,
    folder,
    deviceId: crypto.randomUUID(),
  });
  // These callbacks run in reverse order, so the device is closed before the service it talks to
  // is ended.
  onTestFinished(close);
  const { companyId, db, hlc, deviceId } = open;
  const repos = createRepos(db, hlc, deviceId);

  const spring = { from: '2025-04-01', to: '2025-05-31' };
  const month = { from: '2025-05-01', to: '2025-05-31' };
  const shop = await sendWhile(async () => {
    const shop = await fillSmallShop(open);
    const { bill, line, pay } = counterOf(open, shop, month.from);
    await bill('purchase', { partyId: shop.vikas, lines: [line('notebook', 20, '151'), line('soap', 9, '81')] });
    // The sale is saved first because the credit note and the payment both refer to its id.
    const sale = await bill('sale', {
      partyId: shop.asha,
      lines: [line('pen', 40), line('soap', 3), line('notebook', 5)],
    });
    await bill('credit_note', { partyId: shop.asha, refInvoiceId: sale, lines: [line('pen', 1)] });
    await pay('in', shop.asha, 50_000n, sale);
    return shop;
  });

  const reports: Reports = {
    async run(id, params, page) {
      // `page` is spread last, so a limit of its own replaces the 1,000.
      const result = await api.runReport(companyId, id, { params, limit: 1000, ...page });
      return withFigures({ ...result, total_rows: result.totalRows, detail_columns: result.detailColumns });
    },
    async gstr1Json(params) {
      const file = await api.exportGstReturn(companyId, 'gstr1', { params, format: 'gst-json' });
      return JSON.parse(new TextDecoder().decode(file));
    },
  };
  const needed = {
    party_id: shop.asha,
    item_id: shop.pen,
    bank_account_id: shop.bank,
    order_type: 'sale_order',
    firm_id: shop.firm,
  };
  const readReports = async () => [
    await pagesOf(reports, spring, needed),
    await pagesOf(reports, month, needed, { firms: [shop.firm] }),
  ];

  const first = await readReports();
  const { items, masters, settings } = repos;
  // Returns a function instead of starting the update, so that nothing changes until the loop runs
  // it inside `sendWhile`.
  const item = (id: string, columns: Record<string, string | number | null>) => () =>
    masters.update('items', id, columns);
  const owner = { orgId: open.orgId, companyId };
  // The changes add up, so their order matters. The stock of 29,419 is 3,660 in pens, 17,270 in
  // notebooks and 8,489 in soap: without pens 25,759 are left, without soap 20,930. The last three
  // changes do not concern stock and keep it at 20,930.
  const changes: readonly (readonly [() => Promise<unknown>, stock: string])[] = [
    [async () => {}, '29419.00'],
    [item(shop.pen, { track_stock: 0 }), '25759.00'],
    [item(shop.pen, { track_stock: 1 }), '29419.00'],
    [item(shop.notebook, { kind: 'service', track_stock: 0 }), '12149.00'],
    [item(shop.notebook, { kind: 'goods', track_stock: 1 }), '29419.00'],
    [() => items.delete(shop.soap), '20930.00'],
    [item(shop.soap, { deleted_at: null }), '29419.00'],
    [() => items.delete(shop.soap), '20930.00'],
    [() => masters.update('parties', shop.asha, { gstin: '29ABCDE1234F1ZW', state_code: '29' }), '20930.00'],
    [() => masters.update('firms', shop.firm, { gst_registration: 'composition' }), '20930.00'],
    [() => settings.set({ ...owner, key: 'tax.gst_enabled', value: false }), '20930.00'],
  ];
  for (const [change, stock] of changes) {
    await sendWhile(change);
    // Both periods are compared with the first reading, not with the one before, so small shifts
    // cannot build up unnoticed.
    expect((await readReports()).flatMap((pages, index) => movedPages(first[index] ?? new Map(), pages))).toEqual([]);
    // Worked out in each pass, so a run that goes past midnight does not keep asking for the day
    // before.
    const today = indiaTime(new Date().toISOString()).date;
    expect((await reports.run('stock_summary', { date: today })).figures.value).toBe(stock);
  }
});
