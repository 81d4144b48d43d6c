/*
 * Follows documents from one screen to the next, with a new shop for each test. An estimate
 * becomes an invoice and then a return, a challan is billed less the goods that came back, and an
 * expense is printed and keeps its category from being deleted; another test measures how many
 * rows of the sales list are really visible. Documents that a test needs only as a starting point
 * are written straight into the books through counterOf, and the rest is entered on the screens.
 * After Save, the helper waits for the saved document's own address, so the next step starts from
 * there.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, figure, fill, inBrowser, press, sheet, shows, watchDialog } from './steps';

/**
 * Matches a list's path followed directly by a 36-character id at the end of the URL. With
 * "/sales" it therefore accepts a saved bill, but neither /sales/new nor an estimate under
 * /sales/estimates.
 */
const pageUnder = (list: string) => new RegExp(`${list}/[0-9a-f-]{36}$`);

async function save(page: Page, list: string) {
  await press(page, 'Save');
  await page.waitForURL(pageUnder(list));
}

inBrowser('documents', () => {
  test.each([360, 1366])(
    'at %i px an estimate becomes an invoice, and one piece is returned',
    async (width) => {
      const settings = { 'txn.estimate': true, 'txn.orders': true };
      const { page } = await openShop({ stock: 'small', settings, width, path: '/sales' });
      await press(page, 'Estimate/ Quotation');
      await shows(page, 'No estimates yet');
      for (const name of ['Add Estimate', /^Customer/, /^Asha/, 'Add item', /^Pen/]) await press(page, name);
      await fill(page, { Qty: '2', Price: '500' });
      await press(page, 'Add');
      await save(page, '/sales/estimates');
      // Two pieces at 500 are 1,000, and 18% tax adds 180.
      await shows(figure(page, 'Total'), '₹1,180.00');
      await press(page, 'Back');
      await page.waitForURL(/\/sales$/);

      await press(page, 'Convert');
      await press(sheet(page), 'Convert to Sale');
      await save(page, '/sales');
      await shows(figure(page, 'Balance'), '₹1,180.00');
      // Kept to prove that the link on the estimate and the Back button of the return both lead to
      // this same invoice, not just to some bill.
      const invoice = page.url();
      await page.goBack();
      await page.getByRole('link', { name: /^Converted to sale/ }).click();
      await page.waitForURL(invoice);

      await press(page, 'Convert to Return');
      await press(page, /^Pen, 2 ×/);
      await fill(page, { Qty: '1' });
      await press(sheet(page), 'Close');
      await save(page, '/sales/returns');
      // One of the two pieces is 500 + 90 tax. The invoice's balance then falls by the same
      // amount, from 1,180 to 590.
      await shows(figure(page, 'Total'), '₹590.00');
      await press(page, 'Back');
      await page.waitForURL(invoice);
      await shows(figure(page, 'Balance'), '₹590.00');
    },
    120_000,
  );

  test("in a laptop's browser the list shows three whole bills, and nothing covers them", async () => {
    const { page } = await openShop({
      stock: 'small',
      width: 1366,
      path: '/sales',
      async fill(company, ids) {
        const { bill, line } = counterOf(company, ids, todayIso());
        // Four bills, one more than the expected count, so the 3 below comes from the space in the
        // window and not from the number of bills.
        for (const qty of [1, 2, 3, 4]) await bill('sale', { partyId: ids.asha, lines: [line('pen', qty)] });
      },
    });
    await page.setViewportSize({ width: 1366, height: 641 });
    // Counts the rows that are on top at four points near their corners, 20 px in from the sides
    // and 2 px from the top and bottom. A point outside the window gives null, and contains(null)
    // is false, so a row cut off by the window's edge doesn't count, nor does one under a bar or a
    // button.
    const uncovered = () =>
      page.getByRole('button', { name: /^Asha/ }).evaluateAll(
        (rows) =>
          rows.filter((row) => {
            const { left, right, top, bottom } = row.getBoundingClientRect();
            const corners = [left + 20, right - 20].flatMap((x) => [top + 2, bottom - 2].map((y) => [x, y] as const));
            return corners.every(([x, y]) => row.contains(document.elementFromPoint(x, y)));
          }).length,
      );
    // The layout may still be moving after the change of window size, so the count is repeated
    // until it fits.
    await expect.poll(uncovered, { timeout: 10_000 }).toBe(3);
  }, 120_000);

  test('a challan is billed without the returned goods, and is then closed', async () => {
    // Read once, so that the challan's date and the expected closing date come from the same
    // value.
    const today = todayIso();
    const { page } = await openShop({
      stock: 'small',
      settings: { 'txn.challan': true, 'txn.challan_goods_return': true },
      path: '/sales/challans',
      fill(company, ids) {
        const { bill, line } = counterOf(company, ids, today);
        return bill('challan', { partyId: ids.asha, lines: [line('pen', 10)] });
      },
    });
    await press(page, 'Convert to Sale');
    // The challan holds 10 pens. 11 is refused and the form stays open for another try; 3 leaves
    // 10 − 3 = 7 to bill.
    await fill(page, { 'Returned quantity: Pen': '11' });
    await press(page, 'Done');
    await shows(sheet(page), "You can't return more than was sent on this challan");
    await fill(page, { 'Returned quantity: Pen': '3' });
    await press(page, 'Done');
    await button(page, /^Pen, 7 ×/).waitFor();
    await save(page, '/sales');
    await press(page, 'Back');
    await shows(page, `Closed ${dmyDate(today)}`);
    // count() doesn't wait. It can be relied on here because the closed state has already been
    // seen on the page.
    expect(await button(page, 'Convert to Sale').count()).toBe(0);
  }, 120_000);

  test('an expense shows and prints under its new category, which then cannot be deleted', async () => {
    const { page } = await openShop();
    const printed = await watchDialog(page);
    await page.goto('/purchases');
    for (const name of ['Expenses', 'Add Expense', /^Expense Category/, 'Add Expense Category'])
      await press(page, name);
    await fill(page, { 'Category Name': 'Tea' });
    await press(sheet(page), 'Save');
    await press(page, 'Add item');
    await sheet(page).getByRole('textbox').fill('Milk');
    await press(page, 'Milk');
    await fill(page, { Price: '250' });
    await press(page, 'Add');
    await press(page, 'Save');

    await press(page, /^Tea.*₹250\.00$/);
    // The index ties each way of printing to its own entry in the list: "Open PDF" has to add a
    // second one, as the text from "Print" can't satisfy its check.
    for (const [at, entry] of ['Print', 'Open PDF'].entries()) {
      await press(sheet(page), /Cash · Paid.*₹250\.00$/);
      await press(sheet(page), entry);
      await expect.poll(() => printed[at]).toMatch(/Milk.*250\.00/s);
    }
    await press(page, 'Delete Expense Category');
    await shows(page, 'Do you want to delete this expense category?');
    await press(sheet(page), 'Delete Expense Category');
    // The refusal comes only after the deletion is confirmed, because the question is shown for a
    // category in use as well.
    await shows(sheet(page), /^Expenses were entered under this category/, 'Indirect Expense');
  }, 120_000);
});
