/*
 * Takes one cash sale from the counter to the sale report and its Excel file, then downloads last
 * month's GSTR-1 as JSON. The expected values are not constants: the fill callback counts last
 * month's bills in the prepared books, and the new bill is read from the database of the open
 * page. The reports are opened only after that bill is marked as synced.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addMonths, todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { english } from '@/core/messages/english';
import { booksOn } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { sheetsOf } from '@/service/reports/testing/reportShop';
import { button, choose, inBrowser, press, sheet, shows } from './steps';

/**
 * Listens for the download before running the step, since a quick one could otherwise be missed.
 * The Response lets a caller read the file as JSON or hand it to sheetsOf.
 */
async function savedBy(page: Page, step: () => Promise<void>) {
  const [file] = await Promise.all([page.waitForEvent('download'), step()]);
  return new Response(await readFile(await file.path()));
}

inBrowser('from the counter to the return', () => {
  test("a new sale is in the sale report and its Excel file, and last month's GSTR-1 holds that month's sales", async () => {
    const { page, more: lastMonth } = await openShop({
      stock: 'demo',
      width: 360,
      path: '/sales/new',
      async fill({ db, hlc, deviceId }, { firmId }) {
        await createRepos(db, hlc, deviceId).firms.setAggregateTurnover(firmId, 0n);
        // The month has the form 2026-11, so LIKE with a trailing % takes all its days. The query
        // has no condition on status, so cancelled bills count too.
        const month = addMonths(todayIso(), -1).slice(0, 7);
        const sql = `SELECT COUNT(*) AS bills FROM invoices WHERE doc_type = 'sale' AND doc_date LIKE ?`;
        return {
          month,
          bills: (await db.get(sql, [`${month}%`])).bills,
          item: (await db.get('SELECT MIN(name) AS name FROM items')).name,
        };
      },
    });
    await choose(page, 'Cash');
    await press(page, 'Add item');
    await page
      .getByRole('button', { name: `${lastMonth.item}` })
      .first()
      .click();
    await press(page, 'Add');
    await press(page, 'Save');
    await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
    await page.getByRole('main').filter({ visible: true }).last().waitFor();
    const books = await booksOn(page);
    // The function runs inside the page and can't see variables from here, so the id, the last 36
    // characters of the URL, is passed in as an argument.
    const stored = () =>
      books.evaluate(({ db }, id) => db.get('SELECT * FROM invoices WHERE id = ?', [id]), page.url().slice(-36));
    await expect.poll(async () => (await stored()).sync_status).toBe('synced');
    // Read again after syncing, so the comparisons use the row as it stands then.
    const bill = await stored();

    await page.goto(`/reports/sale?period=today&from=${bill.doc_date}&to=${bill.doc_date}`);
    // The word boundary keeps a number such as 12 from matching 123.
    await shows(page, new RegExp(`${bill.number}\\b`));
    await press(page, 'Excel');
    const file = await savedBy(page, () => press(sheet(page), english.report_exportGo));
    const row = Object.values(await sheetsOf(file))[0]?.find((cells) => cells[1] === bill.number);
    // The order of the columns and any further cells don't matter. The sheet shows rupees, hence
    // the division of the paise by 100.
    expect(row).toEqual(expect.arrayContaining(['Sale bill', 'Cash', 'Paid', Number(bill.grand_total_minor) / 100]));

    await page.goto('/reports/gstr1');
    await press(page, english.report_prev);
    await button(page, 'Business').waitFor();
    const filed = await (await savedBy(page, () => press(page, 'JSON'))).json();
    // The return writes its period with the month first, so 2026-11 becomes 112026.
    expect([filed.fp, filed.doc_issue.doc_det[0].docs[0].totnum]).toEqual([
      lastMonth.month.split('-').reverse().join(''),
      lastMonth.bills,
    ]);
  }, 240_000);
});
