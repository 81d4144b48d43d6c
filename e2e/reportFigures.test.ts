/*
 * Checks the reports of a running service against each other and against facts taken straight from
 * the device's database. The shop is filled first, and those facts are collected while it is being
 * set up. A small adapter then gives the shared checks the report functions they expect, all going
 * through the API.
 */
import { afterAll, expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { closeShops, createShop } from '@/scripts/rig/shop';
import { deviceFacts } from '@/service/reports/testing/deviceFacts';
import { withFigures } from '@/service/reports/testing/reportShop';
import { expectTies, expectWholeCatalogue, paiseOf, type Reports } from '@/service/reports/testing/ties';

afterAll(closeShops);

test("the demo shop's reports, asked of the running service, agree with each other and with the device", async () => {
  const today = todayIso();
  const {
    api,
    companyId,
    ids,
    more: device,
  } = await createShop({
    stock: 'demo',
    fill: ({ db, companyId }) => deviceFacts(db, companyId, today),
  });
  const reports: Reports = {
    async run(id, params, page) {
      // The limit stands before the page, so a check that asks for its own page size overrides the
      // 1000.
      const result = await api.runReport(companyId, id, { params, limit: 1000, ...page });
      return withFigures({ ...result, total_rows: result.totalRows, detail_columns: result.detailColumns });
    },
    async gstr1Json(params) {
      const file = await api.exportGstReturn(companyId, 'gstr1', { params, format: 'gst-json' });
      return JSON.parse(new TextDecoder().decode(file));
    },
  };
  await expectTies(reports, device, today);

  const always = { from: '2000-01-01', to: today };
  const [party_id = ''] = device.parties.keys();
  const required = { party_id, item_id: ids.goods[0]?.id ?? '', bank_account_id: ids.bankId, order_type: 'sale_order' };
  await expectWholeCatalogue(reports, always, required);

  // The demo shop has no charges on its bills and no stock adjustments. So the profits in these reports may differ only
  // by the rounding of each line's cost.
  const gross = paiseOf((await reports.run('profit_loss', always)).figures.gross_profit);
  const bills = await reports.run('bill_profit', always, { details: true });
  // Without this, two reports that both showed zero would agree.
  expect(gross).toBeGreaterThan(0n);
  for (const profit of [bills.figures.profit, (await reports.run('item_profit', always)).figures.net_profit]) {
    // Allows one paisa for each detail row, so 40 rows may differ by up to 40 paise. The
    // difference becomes a Number because Math.abs does not take a bigint.
    expect(Math.abs(Number(paiseOf(profit) - gross))).toBeLessThanOrEqual(bills.details.length);
  }
});
