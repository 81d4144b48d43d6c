/*
 * Follows two bills that a biller makes offline on a shared device. The biller logs out before
 * they are uploaded, and a stock keeper signs in on the same device. The owner's page then shows
 * whose bills arrived, and the biller signs in once more to find them again. The bill numbers read
 * while offline are the reference for all later checks.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createShop } from '@/scripts/rig/shop';
import { allSent, button, choose, fill, fromMore, inBrowser, press, rowsOn, sheet, shows, tap } from './steps';

const password = 'a long password';

async function signIn(page: Page, email: string) {
  await fill(page, { Email: email, Password: password });
  await press(page, 'Sign in');
  await page.getByRole('tablist').waitFor();
}

const billsOn = async (page: Page) =>
  (await rowsOn(page, "SELECT number FROM invoices WHERE status = 'finalized' ORDER BY number")).map(
    ({ number }) => number,
  );

inBrowser('one device, several people', () => {
  test("logging out offline asks first, and the bills are uploaded in their user's name while the next person works", async () => {
    const shop = await createShop({ stock: 'small' });
    const keeper = `keeper-${crypto.randomUUID()}@example.in`;
    await shop.api.addMember(shop.companyId, { email: keeper, name: 'Ravi', password, role: 'stock_keeper' });
    const page = await shop.visit({ role: 'biller', path: '/sales/new', width: 390, keepsApp: true });
    // The shop created the biller for this visit, so the address is looked up here. It is needed
    // to sign in again at the end.
    const biller = (await shop.api.listMembers(shop.companyId)).find(({ role }) => role === 'biller')?.email ?? '';
    // Everything must be uploaded before the network goes away. Otherwise the question at logout
    // would count more than the two bills.
    await allSent(page);

    await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    await page.context().setOffline(true);
    // The first bill leaves the editor open for the next one, and the second closes it and leads
    // to the page of the bill.
    for (const then of ['Save & new', 'Save']) {
      await choose(page, 'Cash');
      await tap(page, 'Add item', /^Pen/, 'Add', then);
    }
    await page.waitForURL(/\/[0-9a-f-]{36}$/);
    await page.goto('/more');
    await button(page, 'Log out').waitFor();
    const bills = await billsOn(page);
    expect(bills).toHaveLength(2);
    await press(page, 'Log out');
    await shows(page, 'Log out before everything has synced?', /^2 entries on this device have not synced/);
    // Cancel must keep the biller signed in, so Log out can be pressed again and asks again.
    await press(sheet(page), 'Cancel');
    await press(page, 'Log out');
    await press(sheet(page), 'Log out');
    await page.waitForURL(/\/login/);

    await page.context().setOffline(false);
    await signIn(page, keeper);
    await allSent(page);
    const owner = await shop.visit({ path: '/activity', width: 390 });
    await shows(owner, /^Esha Rao's .* accepted by the server/);
    // The owner must see the same numbers that were given offline, so the upload may neither
    // renumber a bill nor drop one.
    expect(await billsOn(owner)).toEqual(bills);

    await fromMore(page, 'Log out');
    await page.waitForURL(/\/login/);
    await signIn(page, biller);
    // The bills may arrive a moment after signing in, so this is repeated until both are there.
    // The empty list below shows that none of them was rejected.
    await expect.poll(() => billsOn(page)).toEqual(bills);
    expect(await rowsOn(page, 'SELECT id FROM rejected_documents')).toEqual([]);
  });
});
