import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { booksOn } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { button, field, inBrowser, press, sheet, shows } from './steps';

const billsOn = async (page: Page) =>
  (await booksOn(page)).evaluate(({ db }) =>
    db.getAll("SELECT payment_mode, grand_total_minor, sync_status FROM invoices WHERE doc_type = 'sale'"),
  );

const patiently = { timeout: 30_000 };

async function sellThreeForCash(page: Page) {
  // On a busy machine the notice about the numbers may come late, and move the switch in the middle of a click.
  const cash = page.getByRole('radio', { name: 'Cash' });
  await expect.poll(() => cash.click().then(() => cash.isChecked()), patiently).toBe(true);
  for (const name of ['Add item', /^Pen/, 'Add & next', /^Notebook/, 'Add & next', /^Soap/, 'Add']) {
    await press(page, name);
  }
  for (const part of [page.getByText('₹540.00'), button(page, 'Save'), button(page, 'Add item')]) {
    const roomBelow = () => part.evaluate((element) => innerHeight - element.getBoundingClientRect().bottom);
    await expect.poll(roomBelow, patiently).toBeGreaterThanOrEqual(0);
  }
  await button(page, 'Save').evaluate((save: HTMLElement) => {
    save.click();
    save.click();
  });
  await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
}

inBrowser('at the counter', () => {
  test('a cash sale of three items takes nine taps on phone and laptop, and Save pressed twice is one bill', async () => {
    const bill = { payment_mode: 'cash', grand_total_minor: 54_000, sync_status: 'synced' };
    const { page: phone, visit } = await openShop({ stock: 'small', width: 360, path: '/sales/new' });
    await sellThreeForCash(phone);
    await expect.poll(() => billsOn(phone), patiently).toEqual([bill]);

    // What one device is sent of the other's bills is what the service holds.
    const laptop = await visit({ width: 1366, path: '/sales/new' });
    await sellThreeForCash(laptop);
    for (const page of [laptop, phone]) await expect.poll(() => billsOn(page), patiently).toEqual([bill, bill]);
  }, 120_000);

  test('the second half of a double tap on "Add" does not reach "Save", which lies under it', async () => {
    const { page } = await openShop({ stock: 'small', width: 360, path: '/sales/new' });
    for (const name of ['Add item', /^Pen/]) await press(page, name);
    const add = button(page, 'Add');
    await add.hover();
    const { finger, meets } = await add.evaluate(async (pressed: HTMLElement) => {
      const { x, y, width, height } = pressed.getBoundingClientRect();
      const finger = { x: x + width / 2, y: y + height / 2 };
      pressed.dispatchEvent(new PointerEvent('pointerdown', { clientX: finger.x, clientY: finger.y, bubbles: true }));
      pressed.click();
      while (pressed.isConnected) await new Promise((next) => setTimeout(next));
      return { finger, meets: document.elementFromPoint(finger.x, finger.y)?.closest('[role=button]')?.textContent };
    });
    expect(meets).toBeUndefined();
    const later = () =>
      page.evaluate(({ x, y }) => document.elementFromPoint(x, y)?.closest('[role=button]')?.textContent, finger);
    await expect.poll(later, patiently).toBe('Save');
  });

  test('a double tap on "Delete Bill" asks, and does not answer for the shopkeeper', async () => {
    const { page, ids } = await openShop({ stock: 'traded', width: 360 });
    await page.goto(`/sales/${ids.sale}`);
    const remove = button(page, 'Delete Bill');
    await remove.scrollIntoViewIfNeeded();
    const { x, y, width, height } = (await remove.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    await page.mouse.dblclick(x + width / 2, y + height / 2, { delay: 50 });
    const answer = await button(sheet(page), 'Delete').boundingBox();
    expect(Math.abs(y - (answer?.y ?? 0))).toBeLessThan(height);
    expect(await billsOn(page)).toHaveLength(1);
  });

  test('a sale on credit is written with the keyboard alone', async () => {
    const { page } = await openShop({ stock: 'small', width: 1366, path: '/sales/new' });
    const focused = () => page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent);
    const reaches = (name: RegExp) => expect.poll(focused, patiently).toMatch(name);
    async function enter(name: RegExp, key = 'Tab') {
      for (let stops = 0; stops < 40 && !name.test(`${await focused()}`); stops++) await page.keyboard.press(key);
      await page.keyboard.press('Enter');
    }
    async function pick(search: string, row: RegExp) {
      await page.keyboard.type(`${search}\n`);
      await reaches(row);
      await page.keyboard.press('Enter');
    }

    await button(page, /^Customer/).focus();
    await page.keyboard.press('Enter');
    await pick('bin', /^Bina/);
    await enter(/^Add item$/);
    await pick('note', /^Notebook/);
    await reaches(/^Qty$/);
    await page.keyboard.type('4\n200\n');
    await enter(/^Add$/, 'Enter');
    await reaches(/^Add item$/);
    await enter(/^Save$/);
    await expect
      .poll(() => billsOn(page), patiently)
      .toMatchObject([{ payment_mode: 'credit', grand_total_minor: 89_600 }]);
  });

  test('thirty codes without a pause lose none, and leaving asks once', async () => {
    const { page } = await openShop({
      stock: 'small',
      settings: { 'item.direct_barcode_scan': true },
      path: '/sales/new',
    });
    await press(page, 'Add item');
    await field(page, 'Search or choose an item').waitFor();
    const unknown = ['X1', 'X2', 'X3'];
    const codes = unknown.flatMap((code) => [code, ...Array(3).fill(['PEN1', 'NB1', '8901234567890']).flat()]);
    await page.keyboard.type(codes.map((code) => `${code}\n`).join(''));
    await shows(sheet(page), 'Items: 3 · Qty: 27', 'Not found: X1, X2, X3');
    await press(page, 'Done');
    for (const card of ['Pen, 9 × 100.00', 'Notebook, 9 × 250.00', 'Soap, 9 × 120.00'])
      await button(page, card).waitFor();
    await shows(page, 'Not found: X1, X2, X3');

    await press(page, 'Back');
    await press(sheet(page), 'Discard');
    await page.waitForURL(/\/sales$/);
    expect(await page.getByRole('dialog').count()).toBe(0);
    expect(await billsOn(page)).toEqual([]);
  });
});
