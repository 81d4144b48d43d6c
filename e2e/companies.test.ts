/*
 * Drives the app in a browser as the owner of a freshly created shop. The first test adds a second
 * company, leaves a sale bill unfinished and checks that switching or logging out can be cancelled
 * without losing the bill, and that after a confirmed switch two tabs of one browser context keep
 * different companies across a reload. The second test limits the origin's storage before sign-in
 * and lifts the limit later. Both enter through signInTo, whose optional hook runs between opening
 * the login page and submitting it.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone } from '@/scripts/rig/browser';
import { createShop } from '@/scripts/rig/shop';
import { addLine, button, fill, inBrowser, press, sheet, shows, tap } from './steps';

type Shop = Pick<Awaited<ReturnType<typeof createShop>>, 'url' | 'owner'>;

async function signInTo({ url, owner }: Shop, prepare?: (page: Page) => Promise<unknown>): Promise<Page> {
  const page = await openPhone({ baseUrl: url });
  await page.goto('/login');
  await prepare?.(page);
  await fill(page, { Email: owner.email, Password: owner.password });
  await press(page, 'Sign in');
  return page;
}

inBrowser('the companies of one user', () => {
  test('can be switched during an unfinished bill only after a question, and each tab stays in its own company', async () => {
    const shop = await createShop({ stock: 'small' });
    await shop.api.createCompany(shop.orgId, { name: 'Mill', stateCode: '27', gstRegistration: 'regular' });
    const page = await signInTo(shop);
    await tap(page, /^Shanti Stores/, /^New sale bill/);
    await addLine(page, /^Pen/, { Qty: '3' });

    const toMill = ['Form settings', 'Settings', /^Business/, 'Switch company', /^Mill/] as const;
    await tap(page, ...toMill);
    await shows(sheet(page), 'You have 1 unsaved form. Its changes will be lost.');
    await press(sheet(page), 'Cancel');
    // Cancelling leaves the page deep in the settings, so this walks back through the history
    // until the bill's URL is reached, however many steps that takes.
    while (!page.url().endsWith('/sales/new')) await page.goBack();
    await tap(page, 'Form settings', 'Settings', /^About/, 'Log out');
    await press(sheet(page), 'Cancel');
    while (!page.url().endsWith('/sales/new')) await page.goBack();
    await button(page, 'Pen, 3 × ₹100.00').waitFor();

    await tap(page, ...toMill);
    await press(sheet(page), 'Discard');
    const heading = (tab: Page, company: string) => tab.getByText(company, { exact: true }).first().waitFor();
    await heading(page, 'Mill');
    const second = await page.context().newPage();
    // A page of the same context shares cookies and local storage with the first, so this tab
    // needs no sign-in of its own.
    await second.goto(`${shop.url}/companies`);
    await press(second, /^Shanti Stores/);
    await heading(second, 'Shanti Stores');
    // Both tabs reload at once: if the company were remembered for the browser instead of the tab,
    // one of the two headings would be wrong.
    await Promise.all([page.reload(), second.reload()]);
    await Promise.all([heading(page, 'Mill'), heading(second, 'Shanti Stores')]);
  });

  test('a device without storage space for the company says so, and continues once there is some', async () => {
    const shop = await createShop({ stock: 'small' });
    const leaveRoom = async (page: Page, quotaSize?: number) => {
      const tools = await page.context().newCDPSession(page);
      await tools.send('Storage.overrideQuotaForOrigin', { origin: shop.url, ...(quotaSize && { quotaSize }) });
      return tools;
    };
    // Keeps the DevTools session open: when it ends, the browser lifts the storage limit that the session has set.
    let tools: Awaited<ReturnType<typeof leaveRoom>> | undefined;
    const page = await signInTo(shop, async (opened) => {
      tools = await leaveRoom(opened, 5_000_000);
    });
    await shows(page, /^This device's storage is full/);
    expect(await page.getByText(/^Waiting for internet/).count()).toBe(0);
    // Nothing reloads the page after the limit is gone, so the app has to carry on by itself.
    await tools?.detach();
    await page.getByRole('tablist').waitFor();
  });
});
