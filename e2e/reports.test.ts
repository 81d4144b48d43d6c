/*
 * Follows reports through the browser, from a sale on the device to the figures, files and
 * printouts made from it. The first test also reloads a report without a network, the second
 * corrects the errors that hold up a GSTR-1 export, and the third opens each report in the
 * catalogue at two window widths. The first two share one sale of pens, whose HSN code can be left
 * empty to cause an error.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { english } from '@/core/messages/english';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import { gstFileStem } from '@/features/reports/output/reportFileNames';
import type { OpenCompany } from '@/scripts/demo/device';
import { createShop, openShop } from '@/scripts/rig/shop';
import { counterOf, type SmallShop } from '@/scripts/rig/smallShop';
import { button, field, fill, inBrowser, press, sheet, shows } from './steps';

const today = todayIso();

/**
 * Skips hidden groups that carry the same label and takes the first one on show.
 */
const figure = (page: Page, label: string) =>
  page.getByRole('group', { name: label, exact: true }).filter({ visible: true }).first();
const choose = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).click();

async function saved(page: Page, step: () => Promise<void>): Promise<string> {
  // Listening starts together with the step, because a quick download could otherwise be over
  // before anyone waits for it.
  const [file] = await Promise.all([page.waitForEvent('download'), step()]);
  return file.suggestedFilename();
}

function sellPens(company: OpenCompany, shop: SmallShop, hsnSac = '9608') {
  const { bill, line } = counterOf(company, shop, today);
  // The amount is in paise, so this is ₹832. 120 pens at ₹20 make ₹2,400, and with ₹432 of tax the
  // bill comes to ₹2,832, which leaves ₹2,000 to pay.
  const received = { mode: 'cash', amountMinor: 83_200n };
  return bill('sale', { partyId: shop.asha, lines: [{ ...line('pen', 120, '20'), hsnSac }], received });
}

inBrowser('reports', () => {
  test('a sale is found in its report and its party statement, also without a network', async () => {
    const { page, more: billId } = await openShop({ stock: 'small', path: '/reports', keepsApp: true, fill: sellPens });
    await press(page, 'Sale report');
    await shows(figure(page, english.report_total), '₹2,832.00');
    await shows(figure(page, english.report_received), '₹832.00');
    await shows(figure(page, english.report_balance), '₹2,000.00');
    // A locator looks for its element anew each time it is used, so the same one serves after the
    // reload and later proves that the row has gone.
    const row = button(page, /· Asha Stores/);
    await row.click();
    await page.waitForURL(`**/sales/${billId}`);
    await page.goBack();
    await press(page, 'Excel');
    const workbook = await saved(page, () => press(sheet(page), english.report_exportGo));
    // The report starts on the first of the month: on 2026-04-15 the name would contain
    // 2026-04-01.
    expect(workbook).toBe(`Sale_report_${today.slice(0, 8)}01.xlsx`);
    await press(page, 'Print');
    await press(sheet(page), 'Print');
    await page.frameLocator('iframe').getByText('Item Details').waitFor({ state: 'attached' });

    await press(page, 'Reports');
    await fill(page, { [english.reports_search]: 'khata' });
    await press(page, 'Party statement');
    await press(page, 'Choose a party');
    await press(sheet(page), 'Asha Stores');
    await choose(page, 'Accounting');
    await shows(figure(page, english.report_closingBalance), '₹2,000.00 Dr');

    // The service worker must be active before the report is loaded again and the network is cut,
    // or the reload would have nothing to answer it. The empty callback keeps the registration
    // object from being returned to the test.
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    await page.goto('/reports/sale');
    await row.waitFor();
    await page.context().setOffline(true);
    await page.reload();
    await shows(page, /You are offline — showing the report as of \d/, '1 of 1');
    expect(await button(page, 'Print').isDisabled()).toBe(true);
    await press(page, english.report_prev);
    await shows(page, english.report_offlineNoCache);
    // The earlier period was never loaded. It must show neither the old row nor the message for an
    // empty report, since nothing is known about it.
    expect([await row.count(), await page.getByText(english.report_noRows).count()]).toEqual([0, 0]);
  });

  test('the errors of GSTR-1 are counted and shown before the export, and disappear once they are corrected', async () => {
    const { page } = await openShop({
      stock: 'small',
      path: '/reports/gstr1',
      async fill(company, shop) {
        // Prepares one error of each kind: a firm without a turnover, and an item whose HSN code
        // is missing both on the item and on its bill.
        const { firms, items } = createRepos(company.db, company.hlc, company.deviceId);
        await firms.updateFirm(shop.firm, { gstin: '27AAPFU0939F1ZV' });
        await firms.setAggregateTurnover(shop.firm, null);
        await items.setGstFields(shop.pen, { hsnSac: '' });
        await sellPens(company, shop, '');
      },
    });
    // Collects downloads from the start, so that the empty list further down proves that
    // cancelling stopped the export.
    const downloads: unknown[] = [];
    page.on('download', (file) => downloads.push(file));
    await shows(page, 'Business 1', 'Item 1');
    await press(page, 'JSON');
    await shows(sheet(page), english.gstr1_unresolvedBody);
    await press(sheet(page), 'Cancel');

    await press(page, 'Item 1');
    await field(page, 'HSN · Pen').fill('9608');
    // Acts as if the user had left the tab and come back. The typed code is not saved yet and must
    // survive this, or the item error would remain.
    await page.evaluate(() => window.dispatchEvent(new Event('visibilitychange')));
    await press(page, 'Save Changes');
    await press(page, /^Business Details/);
    await press(page, 'Turnover');
    await press(sheet(page), 'Less than 5 Crore');
    await press(page, 'Save Changes');
    await shows(page, 'Business Details · 0', 'Item Errors · 0');
    expect(downloads).toEqual([]);

    await press(page, 'Reports');
    await button(page, 'Business').waitFor();
    expect(await saved(page, () => press(page, 'JSON'))).toBe(`${gstFileStem({ from: today, to: today })}.json`);
    await press(page, /^B2B/);
    await shows(page, /27AAPFU0939F1ZV · Asha Stores/);
    await press(page, 'Reports');
    await page.getByRole('radio', { name: english.gstr1_viewSummary, checked: true }).waitFor();
  });

  test('every report opens on the demo company, without raw keys and without overflowing the window', async () => {
    // Switches on the godown, order, batch and serial settings before the reports are opened.
    const on = ['godown.enabled', 'txn.orders', 'item_fields.batch', 'item_fields.serial'];
    const { visit } = await createShop({ stock: 'demo', settings: Object.fromEntries(on.map((key) => [key, true])) });
    async function openAll(width: number) {
      const page = await visit({ width, path: '/reports' });
      const front = page.getByRole('main').filter({ visible: true }).last();
      for (const { id, title, params } of reportCatalogue.reports) {
        await press(page, english[title as keyof typeof english]);
        await page.waitForURL(`**/reports/${id}`);
        // A report that needs a party or an item shows no figures until one is chosen. The first
        // button with a letter or digit in it will do, which passes over buttons that have only an
        // icon.
        if (params.some(({ type, required }) => required && (type === 'party' || type === 'item'))) {
          await press(page, /^Choose an? (party|item)$/);
          await sheet(page).getByRole('button').filter({ hasText: /\w/ }).first().click();
        }
        // Waits for a row count such as "12 of 12", a message that there is nothing, or an amount
        // in rupees. Checking sooner would only test a page that is still loading.
        await front
          .getByText(/^[\d,]+ of [\d,]+$|^Nothing (in this period|here yet)$|^₹/)
          .first()
          .waitFor();
        const found = await front.evaluate((main: HTMLElement) => ({
          // biome-ignore lint/performance/useDomNodeTextContent: only the drawn text keeps neighbouring words apart
          raw: main.innerText.match(/\b[a-z][a-zA-Z\d]*_\w+|undefined|\[object|NaN/g),
          tooWide: main.scrollWidth > main.clientWidth,
        }));
        // The id and width are on both sides, so that a failure tells which report broke and at
        // what size.
        expect({ id, width, ...found }).toEqual({ id, width, raw: null, tooWide: false });
        // The next report is picked from the list, so each round has to end there.
        await page.goBack();
      }
    }
    await Promise.all([360, 1280].map(openAll));
  }, 240_000);
});
