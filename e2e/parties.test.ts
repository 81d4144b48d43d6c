/*
 * Drives the parties pages in a browser against a freshly opened shop, once on a phone, once on a
 * laptop and once for loyalty points. Two tests start from the same customer, who has a GSTIN and
 * an opening balance, and go on with the page that the helper leaves open. The third reads the
 * shop's database inside the page as well, because some results, such as the stored units, can't
 * be seen on the screen.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { booksOn } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { button, choose, field, figure, fill, inBrowser, press, sheet, shows } from './steps';

/**
 * Typed in lower case. Its first two digits, 27, are the state code of Maharashtra.
 */
const gstin = '27abcde1234f1z0';

/**
 * The callback runs inside the page, so the query is handed over as an argument. Each row comes
 * back as an array of its values, in the order of the selected columns.
 */
const rowsOn = async (page: Page, sql: string) =>
  (await booksOn(page)).evaluate(async ({ db }, query) => (await db.getAll(query)).map(Object.values), sql);

/**
 * Leaves the form open and unsaved, so that the caller can fill in more or look at a warning. The
 * GSTIN is typed key by key, as a user would enter it.
 */
async function beginRegistered(page: Page, name: string) {
  await press(page, 'New party');
  await fill(page, { 'Party name': name });
  await choose(page, 'Regular');
  await field(page, 'GSTIN').pressSequentially(gstin);
}

/**
 * The spaces around the name are deliberate: a later test reads the name back from the editor
 * without them.
 */
async function addAshaStores(width: number) {
  const { page } = await openShop({ width, path: '/parties' });
  await shows(page, 'No parties yet');
  await beginRegistered(page, ' Asha Stores ');
  // The state follows from the GSTIN, so it can't be changed by hand.
  expect(await button(page, 'State Maharashtra').isDisabled()).toBe(true);
  await fill(page, { 'Opening balance': '1,250.50', 'As of date': '2025-04-01' });
  await press(page, 'Save');
  await shows(figure(page, 'To receive'), '₹1,250.50');
  await press(page, 'Asha Stores, ₹1,250.50 To receive');
  await shows(page, 'Opening ₹1,250.50 to receive on 01/04/2025', 'Opening Balance (To Receive)');
  // The opening balance must be listed once, not repeated.
  expect(await page.getByText('Opening Balance (To Receive)').count()).toBe(1);
  return page;
}

inBrowser('parties', () => {
  test('on a phone, a customer is added with an opening balance, and Back asks before it discards an invalid form', async () => {
    const page = await addAshaStores(390);
    await press(page, 'Edit');
    // 500 is above the limit of 365, so the save fails and the form stays open with a change that
    // Back has to ask about.
    await fill(page, { 'Credit days': '500' });
    await press(page, 'Save');
    await shows(page, 'Credit days must be between 0 and 365');
    await page.evaluate(() => history.back());
    await shows(page, 'Save your changes?');
    await press(page, 'Discard');
    await shows(page, 'Transactions');

    // The click on "Supplier" takes the focus from the empty name field. The error that appears must not push the radio
    // button away from under the pointer.
    await press(page, 'Back');
    await press(page, 'New party');
    // The delay holds the mouse button down for 100 ms, which gives the error time to appear
    // between press and release. The point is near the top edge, where even a small shift would
    // make the click miss.
    await page.getByRole('radio', { name: 'Supplier' }).click({ position: { x: 30, y: 6 }, delay: 100 });
    await shows(page, "Enter the party's name");
    // Choosing a supplier also switches the side of the opening balance to "To pay".
    await page.getByRole('radio', { name: 'To pay', checked: true }).waitFor();
  });

  test('on a laptop, the editor makes way for the party that it warns about, and keeps its text', async () => {
    const page = await addAshaStores(1280);
    await press(page, 'Back');
    await beginRegistered(page, 'Asha again');
    await shows(page, 'Asha Stores already has this GSTIN.');
    await press(page, 'Open existing');
    await shows(page, 'Edit party');
    expect(await field(page, 'Party name').inputValue()).toBe('Asha Stores');
    await page.goBack();
    await shows(sheet(page), 'Asha Stores already has this GSTIN.');
    // Going from the laptop's width to a phone's must not lose the typed text either.
    await page.setViewportSize({ width: 390, height: 800 });
    expect(await field(sheet(page), 'Party name').inputValue()).toBe('Asha again');
    // A GSTIN that another party has only brings a warning: the party can still be saved.
    await press(page, 'Save');
    await button(page, 'Asha again, Settled').click({ button: 'right' });
    await press(page, 'Delete party');
    await shows(page, 'Asha again deleted', '1 party');
  });

  test('loyalty points are set up, and given by hand once however often Save is pressed', async () => {
    const { page } = await openShop({ stock: 'small', width: 390, path: '/parties' });
    await press(page, 'Loyalty points');
    await press(page, 'Set up loyalty points');
    await fill(page, { 'Amount for 1 point': '30' });
    // 1,000 / 30 = 33.33 points.
    await shows(page, 'A ₹1,000.00 bill earns 33.33 points.');
    await press(page, 'Proceed');
    await page.goBack();
    await shows(page, 'earns 33.33 points.');
    await press(page, 'Proceed');
    await fill(page, { 'Value of 1 point': '0.50', 'Maximum % of the bill': '25' });
    // 25% of a 1,000 rupee bill is 250 rupees, which takes 500 points at 0.50 each.
    await shows(page, 'up to 500 points = ₹250.00 off.');
    await press(page, 'Finish and turn on');
    await shows(page, 'Loyalty points are on', 'No points given yet.');
    // Amounts are stored in paise, so 30 rupees become 3000 and 0.50 becomes 50, while the
    // percentage stays 25.
    const stored = await rowsOn(page, "SELECT key, value FROM company_settings WHERE key LIKE 'loyalty.%'");
    expect(Object.fromEntries(stored)).toEqual({
      'loyalty.enabled': 'true',
      'loyalty.earn_amount_per_point': '3000',
      'loyalty.min_invoice_to_earn': '0',
      'loyalty.expiry_days': '0',
      'loyalty.redeem_value_per_point': '50',
      'loyalty.max_redeem_pct': '25',
      'loyalty.min_invoice_to_redeem': '0',
    });

    await press(page, 'Parties');
    await press(page, 'Asha Stores, Settled');
    await press(page, 'Adjust points');
    await fill(page, { 'Adjusted Points': '15.5', Notes: 'Diwali bonus' });
    // Both clicks come from one script inside the page, with no pause between them. Two separate
    // Playwright clicks would each wait for the button to be ready.
    await button(page, 'Save').evaluate((save: HTMLElement) => {
      save.click();
      save.click();
    });
    await shows(page, '15.5 pts', '+15.5');
    await press(page, 'Back');
    await press(page, 'Loyalty points');
    await shows(button(page, 'Asha Stores'), '15.5 pts');
    await shows(figure(page, 'Total parties with active points'), /^1$/);
    // Exactly one row may exist. Points are stored in hundredths: 15.5 is 1550.
    expect(await rowsOn(page, 'SELECT points_c, note FROM loyalty_ledger')).toEqual([[1550, 'Diwali bonus']]);
  });
});
