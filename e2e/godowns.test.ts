/*
 * Moves pens between two godowns in the browser and follows the stock of each in the page's
 * database. The shop starts with ten pens, of which eight are sold three days after the date of
 * the transfer. The same transfer is entered twice through moveFivePens: first it goes through
 * after a question and is deleted again, then a setting blocks it. The form left open by the
 * blocked attempt is used for the scanner check at the end.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addDays, addMonths, todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { english } from '@/core/messages/english';
import { toDecimal } from '@/domain/money/decimal';
import { workbookName } from '@/features/printing/output/saveWorkbook';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { booksOn } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, field, fill, inBrowser, press, scan, sheet, shows } from './steps';

/** Stock of an item in the main godown and in the other one. */
async function stockOf(page: Page, itemId: string) {
  // TOTAL gives 0 instead of null when there are no movements, so a godown that never held the
  // item still counts as 0. The default godown is sorted first, which fixes the order of the
  // result.
  const rows = await (await booksOn(page)).evaluate(
    ({ db }, id) =>
      db.getAll(
        `SELECT (SELECT TOTAL(qty_delta) FROM stock_movements WHERE branch_id = b.id AND item_id = ?) AS qty
          FROM branches b ORDER BY is_default DESC`,
        [id],
      ),
    itemId,
  );
  return rows.map((row) => row.qty);
}

/**
 * The 2nd of last month: on 2026-03-17 the first eight characters and 02 give 2026-03-02, and one
 * month less is 2026-02-02. Every month has a 2nd, so the day never has to be shortened.
 */
const second = addMonths(`${todayIso().slice(0, 8)}02`, -1);

async function moveFivePens(page: Page) {
  await press(page, 'Transfer Stock');
  await fill(page, { 'Transfer Date': second });
  await press(page, 'To Godown');
  await press(sheet(page), 'Back Store');
  await press(page, 'Item');
  await fill(sheet(page), { Item: 'pen1' });
  // The list shows the stock of today, 10 − 8 = 2, even though the transfer has an earlier date.
  // This fits both calls, because the first transfer is deleted before the second.
  await press(sheet(page), /Pen.*In stock: 2 PCS/);
  await fill(page, { Quantity: '5' });
  await press(page, 'Add Item');
  await press(page, 'Save');
}

inBrowser('godowns', () => {
  test('goods are transferred to a new godown and back, but never below zero if that is blocked', async () => {
    const { page, ids } = await openShop({
      stock: 'small',
      path: '/items/godowns',
      settings: { 'godown.enabled': true },
      async fill(company, shop) {
        const { db, hlc, deviceId, orgId, companyId } = company;
        const place = { orgId, companyId, branchId: shop.godown, itemId: shop.pen };
        const ten = { qty: toDecimal('10'), costPerUnit: toDecimal('60'), asOf: new Date('2025-04-01T00:00:00Z') };
        await createRepos(db, hlc, deviceId).stock.recordOpeningStock({ ...place, ...ten });
        const { bill, line } = counterOf(company, shop, addDays(second, 3));
        await bill('sale', { partyId: shop.asha, lines: [line('pen', 8)] });
      },
    });
    await press(page, 'Add Godown');
    await fill(sheet(page), { 'Godown Name': 'Back Store', 'Phone Number': '9876543210' });
    await press(sheet(page), 'Save');
    await shows(page, 'Godown added', 'Other Godowns (1)');

    // The transfer is dated the 2nd of last month. Ten pens were in stock then, but the sale on the 5th needs eight of
    // them, so five are too many.
    await moveFivePens(page);
    await shows(sheet(page), 'Not enough stock: Pen');
    await press(sheet(page), english.xferStock_dontShow);
    await press(sheet(page), 'Yes, Transfer');
    await shows(page, 'Stock transferred');
    // The list opens with the current month, so the transfer appears only after the period is
    // changed to last month.
    await shows(page, 'No Stock Transfers');
    await press(page, /^This month/);
    await press(sheet(page), 'Last month');
    const row = button(page, /→ Back Store/);
    await row.click();
    await shows(page, `Transfer Date: ${dmyDate(second)}`, '5 PCS');
    // The main godown had 2 pens and gave 5, which leaves −3. The other one has the 5.
    expect(await stockOf(page, ids.pen)).toEqual([-3, 5]);
    // The wait for the download starts together with the press. Started afterwards, it could miss
    // the event.
    const [workbook] = await Promise.all([page.waitForEvent('download'), press(page, 'Excel')]);
    expect(workbook.suggestedFilename()).toBe(workbookName('Stock Transfer Details', second));
    await press(page, 'Print');
    // The printed page sits in a frame that need not be visible, so it is enough that the text is
    // in the document.
    await page.frameLocator('iframe').getByText('Main Godown → Back Store').waitFor({ state: 'attached' });

    await page.goBack();
    await row.click({ button: 'right' });
    await press(sheet(page), 'Delete');
    await press(sheet(page), 'Yes, Delete');
    await shows(page, 'No Stock Transfers');
    // Deleting the transfer brings the five pens back: −3 + 5 = 2, and 5 − 5 = 0.
    expect(await stockOf(page, ids.pen)).toEqual([2, 0]);

    await (await booksOn(page)).evaluate(({ repos, orgId, companyId }) =>
      repos.settings.set({ orgId, companyId, key: 'godown.block_negative_transfer', value: true }),
    );
    await moveFivePens(page);
    // With the setting on, there is no question that could be confirmed, only an error. The stock
    // below must be unchanged.
    await shows(page, english.xferStock_err_short);
    expect(await stockOf(page, ids.pen)).toEqual([2, 0]);

    // A scanner types into the field that has the focus.
    await field(page, 'Quantity').focus();
    // The refused form still holds its five pens. Two scans of the notebook and one of the soap
    // add 2 + 1, so the total is 8. The scanned characters must not stay behind in the Quantity
    // field.
    await scan(page, 'NOTE1', '8901234567890', 'NOTE1');
    await shows(page, '2. Notebook', '3. Soap', 'Total Quantity: 8');
    expect(await field(page, 'Quantity').inputValue()).toBe('');
  });
});
