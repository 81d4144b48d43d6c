import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { MasterRepository } from '@/data/items/masterRepository';
import { openPhone } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { button, choose, field, fill, inBrowser, press, sheet, shows } from './steps';

const seen = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true }).count();
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).first().click();

inBrowser('the team', () => {
  test('a biller is added, bills, becomes the accountant and is removed, all without a reload', async () => {
    const { page: owner, url } = await openShop({ stock: 'small', width: 1366, path: '/users' });
    const [email, password] = [`counter-${crypto.randomUUID()}@example.in`, 'first password'];
    await shows(owner, 'Just you so far');
    await press(owner, 'Add user');
    await fill(sheet(owner), { Name: 'Counter One', Email: email, Password: password });
    await press(sheet(owner), 'Add user');
    await button(owner, 'Counter One, Biller').waitFor();

    const counter = await openPhone({ baseUrl: url, width: 360 });
    await counter.goto('/login');
    await fill(counter, { Email: email, Password: password });
    await press(counter, 'Sign in');
    await counter.getByRole('tablist').waitFor();
    await counter.goto('/sales/new');
    await choose(counter, 'Cash');
    for (const name of ['Add item', /^Pen/, 'Add', 'Save']) await press(counter, name);
    await shows(counter, "Counter One's document was accepted by the server");
    await counter.goto('/more');
    await button(counter, /^Activity/).waitFor();
    expect(await seen(counter, 'Users & roles')).toBe(0);
    await press(counter, /^Activity/);
    await shows(counter, 'What you did in Shanti Stores', /^Today$/);
    expect(await seen(counter, /accepted by the server|added|created|invited/)).toBe(1);
    await counter.goto('/');
    const mayBill = () => button(counter, /^New sale bill/).isEnabled();
    expect(await mayBill()).toBe(true);

    await press(owner, 'Counter One, Biller');
    await owner.getByRole('radio', { name: /^CA \/ Accountant Sees/ }).click();
    await button(owner, 'Counter One, CA / Accountant').waitFor();
    await expect.poll(mayBill).toBe(false);
    await tab(counter, 'More');
    await press(counter, /^Reports/);
    await shows(counter, /^Balance Sheet$/i);

    const otherTab = await counter.context().newPage();
    await otherTab.goto(url);
    await otherTab.getByRole('tablist').waitFor();
    const files = () => counter.evaluate(async () => (await indexedDB.databases()).map(({ name }) => name).sort());
    const filesBefore = await files();
    await press(owner, 'Counter One, CA / Accountant');
    await press(owner, 'Remove from company');
    await shows(owner, 'Remove Counter One?');
    await press(owner, 'Remove from company');
    for (const page of [counter, otherTab]) await page.waitForURL(/\/companies/);
    expect(await files()).toEqual(filesBefore);
    await shows(owner, 'Just you so far');
  }, 240_000);

  test('a member who is removed while writing a bill can still read it, and sees why it cannot be saved', async () => {
    const { page: owner, visit } = await openShop({ stock: 'small', width: 1366 });
    const counter = await visit({ role: 'biller', path: '/sales/new', width: 360 });
    for (const name of ['Add item', /^Pen/, 'Add']) await press(counter, name);
    await owner.goto('/users');
    await press(owner, 'Esha Rao, Biller');
    await press(owner, 'Remove from company');
    await press(owner, 'Remove from company');

    await shows(counter, /^You were removed from Shanti Stores\. You can still read what you typed/);
    await shows(counter, 'Pen', /118\.00/);
    expect(await counter.getByRole('button', { name: /^Save/ }).filter({ visible: true }).count()).toBe(0);
    await press(counter, 'Close');
    await counter.waitForURL(/\/companies/);
    await shows(counter, /^You were removed from Shanti Stores\. If this is a mistake/);
  });

  test("a new price shows at once on the item's card and in the log, under its own kind only", async () => {
    const { page, ids } = await openShop({
      stock: 'small',
      width: 360,
      fill: ({ db, hlc }, { pen }) => new MasterRepository(db, hlc).update('items', pen, { sale_price: '20' }),
    });
    await page.goto(`/items/${ids.pen}`);
    await shows(page, /added item Pen$/);
    await press(page, /^Edit/);
    await expect.poll(() => field(page, 'Sale price').inputValue()).toMatch(/^20/);
    await fill(page, { 'Sale price': '25' });
    await press(page, 'Save');
    const change = /^Sale price ₹20 → ₹25$/;
    await shows(page, change);

    await page.goto('/activity');
    await choose(page, 'Items');
    await shows(page, /^Today$/, change);
    await choose(page, 'Parties');
    await shows(page, /added party Asha Stores$/);
    expect(await seen(page, change)).toBe(0);
  });
});
