/*
 * Covers what surrounds the single screens: the dashboard, the F2 key, Back and the browser
 * history, and pages opened without a network. Each test opens its own shop and judges navigation
 * by the address and by what is on the screen. Several checks press Back only once, because a page
 * that was opened twice would then still be in the way.
 */
import { expect, test } from 'vitest';
import { openShop } from '@/scripts/rig/shop';
import { button, choose, field, fill, inBrowser, press, sheet, shows } from './steps';

inBrowser('home', () => {
  test('a new shop adds an item and sells it for UPI without a customer name, and the dashboard updates without a reload', async () => {
    const { page } = await openShop({ width: 360 });
    await shows(page, 'No bills yet today', 'No item is below its minimum stock.');
    await press(page, /^New item/);
    await fill(page, {
      'Item name': 'Tea',
      'Sale price': '100',
      'Opening quantity': '5',
      'Minimum stock to maintain': '3',
    });
    await press(page, 'Save');

    await press(page, /^New sale bill/);
    await choose(page, 'Cash');
    for (const name of ['Add item', /^Tea/]) await press(page, name);
    // Two pieces at ₹100 make the ₹200.00 that the dashboard and the bank account must show later.
    await fill(page, { Qty: '2' });
    for (const name of ['Add', /^Payment mode/, 'UPI', 'Add Bank']) await press(page, name);
    await fill(sheet(page), { 'Account Display Name': 'Current' });
    await press(sheet(page), 'Save');
    // The account that was added from within the bill must already be chosen for the payment,
    // without another press.
    await button(page, 'Bank account Current').waitFor();
    await press(page, 'Save');
    await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
    await page.goBack();

    await shows(button(page, /^Sales today/), '₹200.00', '1 bill (returns not subtracted)');
    // 5 − 2 leaves 3 in stock, which equals the minimum of 3. Stock at the minimum therefore
    // counts as low.
    await shows(button(page, /^Low stock/), /^1$/);
    await press(page, /^Tea Min 3/);
    await shows(page, 'Stock quantity');
    await press(page, 'Back');

    // The link must switch to the Sales tab. Otherwise the whole app would open again on top, with a second tab bar.
    await press(page, /^Sales today/);
    await page.waitForURL(/\/sales$/);
    expect(await page.locator('[role=tablist]:has([href="/more"])').count()).toBe(1);
    await page.goto('/cash-bank');
    // Name and amount are matched as one text, so that the amount is known to belong to this
    // account.
    await shows(page, 'Current₹200.00');
  });

  test('F2 opens a new bill from a tab, but not over a sheet or a form, nor for users who may not bill', async () => {
    const { page, visit } = await openShop({ stock: 'small', width: 1366, path: '/parties' });
    await button(page, /^Asha Stores/).click({ button: 'right' });
    await sheet(page).waitFor();
    // The sheet is open, so F2 must do nothing. The address is compared only after Escape has
    // closed the sheet.
    await page.keyboard.press('F2');
    await page.keyboard.press('Escape');
    await sheet(page).waitFor({ state: 'detached' });
    expect(page.url()).toMatch(/\/parties$/);

    await page.keyboard.press('F2');
    await button(page, 'Add item').waitFor();
    // F2 is pressed again inside the editor. Had it opened a second bill on top, the single Back
    // would end in the first bill instead of the list.
    await page.keyboard.press('F2');
    await press(page, 'Back');
    await page.waitForURL(/\/parties$/);

    const reader = await visit({ role: 'accountant', width: 1366 });
    await shows(reader, 'You do not have permission for this');
    await reader.keyboard.press('F2');
    // This button and the dashboard after Back can be reached only if F2 left the accountant where
    // they were.
    await press(reader, 'Sync rejections');
    await press(reader, 'Back');
    await shows(reader, 'Sales today');
  });

  test('a form whose address changes starts empty, and asks before it discards typed text, even with Back after a reload', async () => {
    const { page } = await openShop({ path: '/parties/new?kind=supplier' });
    // Finds the option only while it is selected, so waiting for it waits for the selection.
    const kind = (name: string) => page.getByRole('radio', { name, exact: true, checked: true });
    await kind('Supplier').waitFor();
    // pushState changes the address without loading anything. The reload then starts the form from
    // the new address, with the supplier form still one step back in the history.
    await page.evaluate(() => history.pushState(null, '', '/parties/new'));
    await page.reload();
    await kind('Customer').waitFor();
    await page.goBack();
    await kind('Supplier').waitFor();
    await page.goForward();
    await kind('Customer').waitFor();
    await fill(page, { 'Phone number': '98' });
    await page.goBack();
    await press(sheet(page), 'Keep editing');
    // After Keep editing, both the typed number and the kind must be those of the form that was
    // being edited.
    expect([await field(page, 'Phone number').inputValue(), await kind('Customer').count()]).toEqual(['98', 1]);
  });

  test('an editor that was opened by its address closes to its list, and a screen that was never visited opens offline', async () => {
    const { page } = await openShop({ stock: 'traded', keepsApp: true, path: '/sales/estimates/new' });
    await button(page, 'Add item').waitFor();
    // The editor was the first page, so there is nothing to go back to. Back must lead to the list
    // it belongs to.
    await press(page, 'Back');
    await page.waitForURL(/\/sales\/estimates$/);

    await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    await page.context().setOffline(true);
    await page.goto('/');
    await shows(button(page, /^Sales today/), '₹516.00');
    // This test has not opened the page before, so its code must already be on the device.
    await page.goto('/accounting');
    await shows(page, 'Assets');
  });
});
