/*
 * Exercises items in the browser, from the form and its photos to the item's page with its stock
 * and history. Data goes in through the form or is written before the page opens, and results are
 * read from the screen, from the page's database or from a second device. The photo helpers work
 * as a pair: photoOn makes a picture in the browser, and choosePhotos hands such files to the file
 * chooser.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, field, fill, inBrowser, press, rowsOn, sheet, shows } from './steps';

/**
 * Finds the label and returns the element around it, so that a value can be looked for beside its
 * own label. Hidden copies of the label are skipped.
 */
const tile = (page: Page, label: string) =>
  page.getByText(label, { exact: true }).filter({ visible: true }).locator('..');

/**
 * The focus can move shortly after a form appears, so this is repeated until the field has it.
 */
const hasFocus = (page: Page, name: string) =>
  expect.poll(() => field(page, name).evaluate((input) => input === document.activeElement)).toBe(true);

/** A JPEG photo as a camera writes it. `orientation` is the EXIF value that tells how to rotate the picture. */
async function photoOn(page: Page, width: number, height: number, orientation = 1) {
  // The picture crosses from the page to the test as base64 text, and the part before the comma is
  // only the data URL's header.
  const base64 = await page.evaluate(
    (size) => {
      const canvas = Object.assign(document.createElement('canvas'), size);
      canvas.getContext('2d')?.fillRect(0, 0, 9, 9);
      return canvas.toDataURL('image/jpeg').split(',')[1] ?? '';
    },
    { width, height },
  );
  const jpeg = Buffer.from(base64, 'base64');
  // `orientation` must be a single digit: 6 is written as 06, while two digits would shift the
  // bytes that follow.
  const exif = `ffe100224578696600004d4d002a000000080001011200030000000100${`0${orientation}`}000000000000`;
  // The segment goes right behind the first two bytes, which mark the start of a JPEG file.
  const buffer = Buffer.concat([jpeg.subarray(0, 2), Buffer.from(exif, 'hex'), jpeg.subarray(2)]);
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer };
}

async function choosePhotos(page: Page, files: Awaited<ReturnType<typeof photoOn>>[]) {
  await press(page, 'Add photo');
  // The wait is set up before the press and awaited after it. Awaiting it here would block,
  // because the chooser opens only with the press.
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Choose from gallery');
  await (await chooser).setFiles(files);
}

inBrowser('items', () => {
  test('on a phone an item is added with its stock, adjusted, copied, deleted and restored', async () => {
    const { page } = await openShop({ width: 360, path: '/items' });
    await press(page, 'New product');
    await fill(page, { 'Item name': 'Basmati Rice', 'Sale price': '118' });
    await press(page, /^Tax rate No GST|^Tax rate$/);
    await press(sheet(page), /^GST@18%/);
    await page.getByText('Price includes GST').first().click();
    // ₹118 with 18% GST included is 118 ÷ 1.18 = ₹100.
    await shows(page, 'Without GST: ₹100.00');
    await fill(page, {
      'Opening quantity': '10',
      'Opening stock price per unit': '45.50',
      'Opening stock date': '2025-04-01',
    });
    await press(page, 'Save');

    await press(page, 'Basmati Rice');
    await shows(tile(page, 'Stock quantity'), /^10$/);
    // 10 × ₹45.50 = ₹455, which the journal holds as 45500: a debit for the stock and an equal
    // credit for the opening equity.
    await shows(tile(page, 'Stock value'), '₹455.00');
    expect(
      await rowsOn(page, 'SELECT account_code, debit_minor, credit_minor FROM journal_lines ORDER BY line_no'),
    ).toEqual([
      { account_code: 'INVENTORY', debit_minor: 45500, credit_minor: 0 },
      { account_code: 'OPENING_EQ', debit_minor: 0, credit_minor: 45500 },
    ]);

    await press(page, 'Adjust stock');
    await sheet(page).getByText('Reduce stock').click();
    await fill(page, { 'Quantity to reduce': '2' });
    await press(page, 'Save (−2)');
    await shows(tile(page, 'Stock quantity'), /^8$/);
    // 8 × ₹45.50 = ₹364: reducing the quantity leaves the price per unit as it was.
    await shows(tile(page, 'Stock value'), '₹364.00');
    await press(page, 'Delete item');
    // With 8 in stock, Delete asks first. The copy below has no stock and is deleted at once, with
    // Undo as the way back.
    await shows(sheet(page), /^You have 8 in stock/);
    await press(sheet(page), 'Cancel');

    await press(page, 'Duplicate item');
    await shows(page, 'Copy of Basmati Rice added');
    await press(page, 'Back');
    await press(page, 'Basmati Rice (copy)');
    // The copy takes over the item but not its stock.
    await shows(tile(page, 'Stock quantity'), /^0$/);
    await press(page, 'Delete item');
    await shows(page, /^1 item$/);
    await press(page, 'Undo');
    await button(page, 'Basmati Rice (copy)').click({ button: 'right' });
    await press(sheet(page), 'Adjust stock');
    await hasFocus(page, 'Quantity to add');
  });

  test('on a laptop the form keeps what is typed, and its photos reach a second device small and upright', async () => {
    const { page, visit } = await openShop({ width: 1366, settings: { 'item.image': true } });
    await page.getByRole('tab', { name: 'Items' }).click();
    await press(page, 'New product');
    await hasFocus(page, 'Item name');
    // The keys go to whatever has the focus, so this works only if the form focuses the name by
    // itself, also after Save & new.
    await page.keyboard.type('Bulb');
    await press(page, 'Save & new');
    await shows(page, 'Item saved. Add the next one.');
    await hasFocus(page, 'Item name');
    await page.keyboard.type('Lamp');

    await page.keyboard.press('Escape');
    await press(page, 'Keep editing');
    const question = page.waitForEvent('dialog');
    // The timer lets evaluate return before the reload starts. The reload then stops at the
    // browser's question, and dismissing it keeps the page.
    await page.evaluate(() => void setTimeout(() => location.reload()));
    await (await question).dismiss();
    await page.evaluate(() => history.back());
    await press(page, 'Keep editing');
    expect(await field(page, 'Item name').inputValue()).toBe('Lamp');

    const text = { name: 'text.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('no picture') };
    // One real photo and one file that is only named like a photo. The message is about the
    // second, and the first must still be added, as "Photo 2 of 2" shows later.
    await choosePhotos(page, [await photoOn(page, 4000, 3000), text]);
    await shows(page, 'This photo could not be opened');
    // From here on the browser cannot write WEBP, as is the case with some browsers.
    await page.evaluate(() => {
      const { toDataURL } = HTMLCanvasElement.prototype;
      HTMLCanvasElement.prototype.toDataURL = function (type, quality) {
        // A browser that cannot write a format returns PNG instead, and this imitates that. The
        // next photo must therefore be stored in another format.
        return toDataURL.call(this, type === 'image/webp' ? 'image/png' : type, quality);
      };
    });
    await choosePhotos(page, [await photoOn(page, 400, 300, 6)]);
    await press(page, 'Save');
    await shows(page, /^Item saved$/);

    // Loads the picture as the second device gets it, and tells its type, its size and whether
    // EXIF data is left. `other` is assigned below, before the first call.
    const sizeOf = (uri: string) =>
      other.evaluate(async (src) => {
        const blob = await (await fetch(src)).blob();
        const { width, height } = await createImageBitmap(blob);
        return `${blob.type} ${width}x${height}${(await blob.text()).includes('Exif') ? ' with EXIF' : ''}`;
      }, uri);
    const other = await visit({ path: '/items' });
    const thumb = await button(other, 'Lamp').locator('img').getAttribute('src');
    // The longer side shrinks from 4000 to 128, and the shorter one in proportion from 3000 to 96.
    // The full picture below is limited to 1600 in the same way.
    expect(await sizeOf(thumb ?? '')).toBe('image/webp 128x96');
    await press(other, 'Lamp');
    const full = async () => sizeOf((await other.locator('img[alt=Lamp][src^=http]').getAttribute('src')) ?? '');
    expect(await full()).toBe('image/webp 1600x1200');
    await press(other, 'Photo 2 of 2');
    // Orientation 6 means a quarter turn, so 400x300 becomes 300x400 in the pixels themselves, and
    // no EXIF data remains. A photo this small is not enlarged. It may arrive later than the
    // first, hence the long wait.
    await expect.poll(full, { timeout: 60_000 }).toBe('image/jpeg 300x400');
  });

  test("a salesman finds no cost on an item's page, and no form behind its address", async () => {
    const { page, ids } = await openShop({ stock: 'traded', role: 'salesman', width: 1366 });
    await page.goto(`/items/${ids.soap}`);
    await page.getByText(/^Opening Stock/).scrollIntoViewIfNeeded();
    // The text of the page is read only after its lower part has loaded, so an amount that appears
    // late cannot be missed.
    await shows(page, 'Vikas Agencies');
    const shown = await page.getByRole('main').innerText();
    expect(shown.match(/₹[\d,.]+/g)).toEqual(['₹120.00']);
    expect(shown).not.toMatch(/Purchase price|Stock value|Profit|Edit|Adjust stock|Delete/);
    for (const path of [`/items/${ids.soap}?edit=1`, '/items/new']) {
      await page.goto(path);
      await shows(page, 'You do not have permission for this');
      // count() does not wait, so the message above must be visible first.
      expect(await page.getByRole('textbox').count()).toBe(0);
    }
  });

  test('a long list below another page renders only a few rows, and keeps its scroll position', async () => {
    const { page, ids } = await openShop({
      stock: 'small',
      async fill(company, shop) {
        const { bill, line } = counterOf(company, shop, todayIso());
        // All 500 lines are in one bill, which gives the item's page a history long enough to
        // scroll 20,000 pixels.
        await bill('sale', { partyId: shop.asha, lines: Array.from({ length: 500 }, () => line('pen', 1)) });
      },
    });
    await page.goto(`/items/${ids.pen}`);
    const rows = page.getByText(/· Asha Stores ·/);
    await rows.first().waitFor();
    await page.mouse.move(200, 600);
    await page.mouse.wheel(0, 20_000);
    // Takes the largest scroll position of all div elements, so the test need not know which of
    // them scrolls.
    const standsAt = () =>
      page.evaluate(() => Math.max(...[...document.querySelectorAll('div')].map(({ scrollTop }) => scrollTop)));
    await expect.poll(standsAt).toBe(20_000);
    await page.mouse.click(200, 600);
    // 500 pens at ₹118 each make ₹59,000, so the click has opened the bill.
    await shows(page, '₹59,000.00');
    // The item's page lies below the bill now. Of its 500 rows, fewer than 50 may be in the
    // document.
    expect(await rows.count()).toBeLessThan(50);
    await page.goBack();
    // Waits for a visible row, since the page below must be in front again before its position is
    // read.
    await rows.filter({ visible: true }).first().waitFor();
    expect(await standsAt()).toBe(20_000);
  });
});
