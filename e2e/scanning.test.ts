import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createRepos } from '@/core/company/repos';
import { openShop, type ShopOptions } from '@/scripts/rig/shop';
import { button, field, fill, inBrowser, press, rowsOn, scan, scanWith, sheet, shows } from './steps';

/** Opens a new document on a computer. The shop has items with the codes TEA0 to TEA9, and two with the code TWIN. */
const openCounter = (path: string, settings: ShopOptions<'small', void>['settings'] = {}) =>
  openShop({
    stock: 'small',
    width: 1366,
    path,
    settings,
    async fill({ db, hlc, deviceId, orgId, companyId }) {
      const { items } = createRepos(db, hlc, deviceId);
      const goods = { kind: 'goods', is_active: 1, sale_price: '10', price_inclusive: 0 };
      for (let n = 0; n < 10; n += 1) {
        await items.save({ orgId, companyId, fields: { ...goods, name: `Tea ${n}`, sku: `TEA${n}` } });
      }
      await items.save({ orgId, companyId, fields: { ...goods, name: 'Phone', sku: 'PHONE', track_serial: 1 } });
      for (const name of ['Mug', 'Jug']) {
        await items.save({ orgId, companyId, fields: { ...goods, name, sku: 'TWIN' } });
      }
    },
  });

const billed =
  'SELECT COUNT(*) AS lines, SUM(qty) AS qty FROM invoice_lines GROUP BY invoice_id ORDER BY MIN(created_at)';

const teas = Array.from({ length: 10 }, (_, n) => `TEA${n}`);
const tea = (n: number, qty: number) => new RegExp(`^Tea ${n}, ${qty} ×`);

/** Waits until an element can be seen completely, i.e. is neither scrolled away nor covered. */
const isSeen = (element: Locator) =>
  expect
    .poll(() =>
      element.evaluate((node) => {
        const { left, top, bottom, width } = node.getBoundingClientRect();
        const isShownAt = (y: number) => node.contains(document.elementFromPoint(left + width / 2, y));
        return isShownAt(top + 3) && isShownAt(bottom - 3);
      }),
    )
    .toBe(true);

async function scroll(page: Page, to: 'top' | 'end') {
  await page.mouse.move(683, 400);
  await page.mouse.wheel(0, to === 'top' ? -9999 : 9999);
}

inBrowser('what is scanned is billed', () => {
  test('a code without an item stays in view, and a save asks about it until its item is on the bill', async () => {
    const { page } = await openCounter('/sales/new', { 'sale.cash_by_default': true });
    await button(page, 'Add item').waitFor();
    await scan(page, ...teas, 'LOST1');
    const problem = page.getByRole('alert').getByText('No item has the code LOST1');
    for (const end of ['top', 'end'] as const) {
      await scroll(page, end);
      await isSeen(problem);
    }
    await press(page, 'Save');
    await shows(sheet(page), '1 scanned code is not on this bill:', '• LOST1');
    // The scanner's Enter does not answer the question.
    await scan(page, 'TEA0');
    await press(sheet(page), 'No, go back');
    await button(page, tea(0, 2)).waitFor();

    await press(page, 'Add item');
    await sheet(page).getByRole('textbox').fill('Lost tea');
    await press(page, 'New item');
    await field(page, 'Item code').focus();
    await scan(page, 'LOST1');
    await fill(page, { 'Sale price': '10' });
    await press(sheet(page), 'Save');
    await press(page, 'Add');
    await button(page, /^Lost tea, 1/).waitFor();
    expect(await problem.count()).toBe(0);

    await scan(page, 'LOST2');
    await press(page, 'Save & new');
    await press(sheet(page), 'Yes, save');
    await shows(page, 'Items: 0 · Qty: 0');
    expect(await page.getByText('LOST2').count()).toBe(0);
    await scan(page, 'TEA1');
    await press(page, 'Save & new');
    await expect
      .poll(() => rowsOn(page, billed))
      .toEqual([
        { lines: 11, qty: 12 },
        { lines: 1, qty: 1 },
      ]);
  }, 120_000);

  test('the line that a scan adds or raises is in view, wherever the form is scrolled to', async () => {
    const { page } = await openCounter('/sales/new');
    await button(page, 'Add item').waitFor();
    await scan(page, ...teas);
    await isSeen(button(page, tea(9, 1)));
    await scan(page, 'TEA0');
    await isSeen(button(page, tea(0, 2)));
    await scroll(page, 'end');
    await scan(page, 'TEA9', 'TEA1');
    await isSeen(button(page, tea(1, 2)));
  });

  test('a code that is scanned into a text box is billed, or stays there as text and is named', async () => {
    const { page } = await openCounter('/sales/new', { 'sale.billing_name': true, 'item_fields.serial': true });
    let qty = 0;
    async function scanInto(name: string) {
      const box = field(page, name);
      const text = await box.inputValue();
      await box.click();
      await scan(page, 'TEA0', 'TEA0');
      qty += 2;
      await button(page, tea(0, qty)).waitFor();
      expect(await box.inputValue()).toBe(text);
    }
    await scanInto('Billing name');
    await press(page, /^Customer/);
    await press(page, /^Asha/);
    await scanInto('Phone number');
    await scanInto('Shipping address');
    await press(page, 'More fields');
    const notes = field(page, 'Description');
    await notes.click();
    await scan(page, 'TEA1', 'ORDER7');
    expect(await notes.inputValue()).toBe('TEA1\nORDER7\n');
    await isSeen(page.getByText(/^Tea 1 is not on this bill/));
    await press(page, 'Save');
    await shows(sheet(page), '1 scanned code is not on this bill:', '• Tea 1');

    await press(sheet(page), 'No, go back');
    await scan(page, 'PHONE');
    const serialNo = field(page, /^Enter or scan/);
    await serialNo.click();
    await scan(page, 'IMEI1', 'TEA3');
    await press(sheet(page), 'Save');
    await isSeen(page.getByText(/Tea 3 is not on this bill/));

    await page.goto('/purchases/new');
    const billNo = field(page, 'Supplier bill number');
    await billNo.click();
    await scan(page, 'TEA2');
    await button(page, tea(2, 1)).waitFor();
    expect(await billNo.inputValue()).toBe('');
  });

  test('in the form of a new item, a code that is scanned into a name, a price or a search becomes its code', async () => {
    const { page } = await openCounter('/sales/new', { 'sale.cash_by_default': true });
    await press(page, 'Add item');
    await sheet(page).getByRole('textbox').fill('Jaggery');
    await press(page, 'New item');
    await fill(page, { 'Sale price': '41' });
    const code = field(page, 'Item code');
    // "Unit" opens a list with a search box.
    const controls = { 'Item name': 'Enter', 'Sale price': 'Tab', Unit: 'Enter' } as const;
    for (const [name, end] of Object.entries(controls)) {
      await code.fill('');
      await (name === 'Unit' ? button(page, name) : field(page, name)).click();
      await scanWith({ pause: 55, end }, page, '8901058000306');
      if (name === 'Unit') await page.keyboard.press('Escape');
      await expect.poll(() => code.inputValue()).toBe('8901058000306');
    }
    const notes = field(page, 'Description');
    await notes.click();
    await scan(page, 'ORDER7');
    expect(await notes.inputValue()).toBe('ORDER7\n');
    await press(sheet(page), 'Save');
    await press(page, 'Add');
    await button(page, /^Jaggery, 1 × ₹41/).waitFor();
    await reaches(page, /^Add item$/);
    await scan(page, '8901058000306');
    await button(page, /^Jaggery, 2 × ₹41/).waitFor();
  });

  test('a slow scanner that ends codes with Tab is recognized, and goods that are scanned during a save are named', async () => {
    const { page } = await openCounter('/sales/new', {
      'sale.cash_by_default': true,
      'sale.billing_name': true,
      'item_fields.serial': true,
    });
    const name = field(page, 'Billing name');
    await name.click();
    await scanWith({ pause: 55, end: 'Tab' }, page, '8901234567890', '8901234567890', '8900000000000');
    await button(page, /^Soap, 2 ×/).waitFor();
    expect(await name.inputValue()).toBe('');
    // The second phone is refused the first time, because it is on the line of the others.
    for (const [pause, ...serialNos] of [
      [10, 'IMEI1', 'IMEI2', 'IMEI3'],
      [10, 'IMEI2', 'IMEI4'],
      [60, 'IMEI2', 'IMEI5', 'IMEI6'],
    ] as const) {
      await scan(page, 'PHONE');
      await field(page, /^Enter or scan/).waitFor();
      await scanWith({ pause, end: 'Tab' }, page, ...serialNos);
      await press(sheet(page), 'Save');
    }
    // A scanner that pauses within a number has still scanned one phone.
    await scan(page, 'PHONE');
    await field(page, /^Enter or scan/).waitFor();
    await page.keyboard.type('IMEI');
    await page.waitForTimeout(200);
    await scan(page, '70000');
    // A typed number that was not entered does not join the next scanned one.
    await page.keyboard.type('IMEI8');
    await page.waitForTimeout(1200);
    await scan(page, 'IMEI9');
    await press(sheet(page), 'Save');
    await shows(
      page,
      'Serial No.: IMEI1, IMEI2, IMEI3',
      'Serial No.: IMEI4',
      'Serial No.: IMEI5, IMEI6',
      'Serial No.: IMEI70000, IMEI8, IMEI9',
    );
    await scan(page, 'TWIN');
    await button(sheet(page), /^Jug/).waitFor();
    await page.keyboard.press('Escape');
    await shows(page, /TWIN is not on this bill/);
    await press(page, 'Save');
    await shows(sheet(page), /• 8900000000000\n• TWIN/);
    await scan(page, 'TEA1', 'LOST1');
    await press(sheet(page), 'Yes, save');
    await shows(page, /^Not billed: Tea 1, LOST1\./);
    expect(await rowsOn(page, billed)).toEqual([{ lines: 5, qty: 11 }]);
  });

  test('a code that is scanned while a sheet is open is billed, and chooses nothing in the sheet', async () => {
    const { page } = await openCounter('/sales/new');
    await press(page, /^Customer/);
    await press(page, /^Asha/);
    let qty = 0;
    for (const opener of [/^Customer/, 'Choose address', /^Place of supply/, /^Payment mode/, 'Back']) {
      const control = button(page, opener);
      const before = await control.textContent();
      await control.click();
      // The first option has the focus, as after the Tab key.
      await sheet(page).getByRole('button').nth(2).focus();
      await scan(page, 'TEA0', 'TEA0');
      qty += 2;
      await shows(page, `Items: 1 · Qty: ${qty}`);
      await sheet(page).waitFor();
      await page.keyboard.press('Escape');
      expect(await control.textContent()).toBe(before);
    }
  });
});

/** The name of the control that has the focus. */
const reaches = (page: Page, name: RegExp) =>
  expect
    .poll(() =>
      page.evaluate(() => {
        const { activeElement: control } = document;
        const label = control?.getAttribute('aria-labelledby')?.split(' ').at(0);
        return document.getElementById(label ?? '')?.ariaLabel ?? control?.ariaLabel ?? control?.textContent;
      }),
    )
    .toMatch(name);

async function keys(page: Page, ...names: readonly string[]) {
  for (const name of names) await page.keyboard.press(name);
}

/** Types at the speed of a person. Faster keys would count as a hand scanner. */
const type = (page: Page, text: string) => page.keyboard.type(text, { delay: 60 });

inBrowser('a bill by keyboard alone', () => {
  test('the focus is always where the next key belongs', async () => {
    const { page } = await openCounter('/sales/new', {
      'sale.cash_by_default': true,
      'item.direct_barcode_scan': true,
    });
    await button(page, 'Add item').waitFor();
    await scan(page, 'TEA1', 'TEA2', 'TEA3');
    await button(page, tea(3, 1)).waitFor();
    const search = field(page, 'Search or choose an item');

    // A part of a name leaves several items, then a code adds its item at once, and a name that leaves one item picks it.
    await keys(page, 'Alt+i');
    await reaches(page, /^Search/);
    await type(page, 'tea');
    await keys(page, 'Enter');
    await type(page, 'TEA4');
    await keys(page, 'Enter');
    await shows(sheet(page), 'Items: 4 · Qty: 4');
    await expect.poll(() => search.inputValue()).toBe('');
    await type(page, 'noteb');
    await keys(page, 'Enter');
    await reaches(page, /^Qty$/);
    await type(page, '2');
    await keys(page, 'Escape');
    await reaches(page, /^Add item$/);

    // Removes two wrong lines, one by its key and one in its sheet, and restores the second.
    await button(page, tea(1, 1)).focus();
    await keys(page, 'Delete');
    await reaches(page, /^Tea 2/);
    await keys(page, 'Enter');
    await reaches(page, /^Qty$/);
    await button(sheet(page), 'Remove item').focus();
    await keys(page, 'Enter');
    await reaches(page, /^Tea 3/);
    await press(page, 'Undo');
    await reaches(page, /^Tea 2/);

    await keys(page, 'Enter');
    const item = button(sheet(page), /^Item Tea 2/);
    await item.focus();
    await keys(page, 'Enter');
    await reaches(page, /^Search/);
    await keys(page, 'Escape');
    await reaches(page, /^Item$/);
    await button(sheet(page), /^Tax/).focus();
    await keys(page, 'Enter');
    await reaches(page, /^Search$/);
    await type(page, 'cess@12');
    await keys(page, 'Enter');
    await button(sheet(page), /^Tax GST@28%/).waitFor();
    await keys(page, 'Escape', 'Escape');

    // The mark of the focus is drawn inside the row: the frame of the list would cut it off, and leave a line between
    // two rows.
    await button(page, /^Payment mode/).focus();
    await keys(page, 'Enter', 'Tab', 'Tab', 'Tab');
    await reaches(page, /^UPI$/);
    const focused = sheet(page).locator(':focus-visible');
    expect(await focused.evaluate((row) => getComputedStyle(row).outlineOffset)).toBe('-3px');
    await keys(page, 'Enter', 'Control+s');
    await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
    await press(page, 'Edit');
    await reaches(page, /^Customer$/);

    await page.goto('/cash-bank/cash');
    await press(page, 'Adjust Cash');
    await field(page, 'Enter Amount').focus();
    await type(page, '500');
    await keys(page, 'Control+s');
    await expect
      .poll(() => rowsOn(page, 'SELECT amount_minor FROM cash_transfers'))
      .toEqual([{ amount_minor: 50_000 }]);
  }, 120_000);
});
