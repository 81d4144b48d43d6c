import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openShop } from '@/scripts/rig/shop';
import { button, choose, field, fill, inBrowser, press, rowsOn, sheet, shows } from './steps';

const toggle = (page: Page, name: string) => page.getByRole('switch', { name, exact: true }).filter({ visible: true });

async function addPen(page: Page) {
  for (const name of ['Add item', /^Pen/, 'Add']) await press(page, name);
}

/**
 * Returns a PNG that is transparent except for its middle. The middle has one colour or, if `noisy`, noise that makes
 * the file large.
 */
async function clearLogo(page: Page, noisy = false) {
  const uri = await page.evaluate((noise) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 2000, height: 1000 });
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    for (let dot = 0; dot < 400 * 200; dot++) {
      pen.fillStyle = noise ? `#${(0x100000 + ((dot * dot * 7919) % 0xefffff)).toString(16)}` : '#c00';
      pen.fillRect(400 + (dot % 400) * 3, 200 + Math.floor(dot / 400) * 3, 3, 3);
    }
    return canvas.toDataURL();
  }, noisy);
  return Buffer.from(uri.split(',')[1] ?? '', 'base64');
}

async function chooseLogo(page: Page, buffer: Buffer) {
  await press(page.getByRole('group', { name: 'Company logo' }), 'Choose picture');
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(sheet(page), 'Choose picture')]);
  await chooser.setFiles({ name: 'logo.png', mimeType: 'image/png', buffer });
}

inBrowser('settings', () => {
  test('round-off that is switched off offline applies to the next bill, and reaches a second browser', async () => {
    const { page, visit } = await openShop({
      keepsApp: true,
      stock: 'small',
      fill: ({ db }) => db.execute("UPDATE items SET sale_price = '99.60', tax_group_id = NULL, gst_rate = '0'"),
    });
    const total = (amount: string) => shows(page, new RegExp(`^₹${amount}$`));
    await page.keyboard.press('F2');
    await addPen(page);
    await total('100.00');
    await press(page, 'Form settings');
    await shows(page, 'The total of new bills is rounded off');

    // Discards the page's error reports from here on: it will be offline, and the service would print the resulting
    // errors in the output of the tests.
    await page.route('**/client-errors', (route) => route.fulfill({ status: 204 }));
    await page.context().setOffline(true);
    await toggle(page, 'Round off total').uncheck();
    await shows(page, 'Saved on this device — syncs when online', 'Turn on “Round off total” first');
    await page.goBack();
    await press(page, 'Back');
    await press(page, 'Discard');
    await page.getByRole('tablist').waitFor();
    await page.keyboard.press('F2');
    await addPen(page);
    await total('99.60');
    expect(await page.getByText('₹100.00').filter({ visible: true }).count()).toBe(0);

    await page.context().setOffline(false);
    const other = await visit({ locale: 'hi', path: '/settings?section=sale' });
    await shows(other, 'नए बिल की कुल रकम राउंड ऑफ़ होती है');
    await expect.poll(() => other.getByRole('switch', { name: /राउंड ऑफ़/ }).isChecked()).toBe(false);
  }, 180_000);

  test.each([1280, 360])(
    'at %i px a logo, a title and a custom field appear on the sample and on the next bill',
    async (width) => {
      const { page } = await openShop({ stock: 'small', width, path: '/settings' });
      async function open(section: RegExp) {
        if (width < 600 && page.url().includes('section')) await press(page, 'Settings');
        await press(page, section);
      }
      await open(/^Logo & signature/);
      await chooseLogo(page, await clearLogo(page));
      await shows(page, 'Picture saved');
      const [logo] = await rowsOn(page, 'SELECT width, height, data FROM company_assets');
      expect(logo).toMatchObject({ width: 600, height: 300 });

      await open(/^Regular printer/);
      await press(page, 'Change transaction names…');
      await field(sheet(page), 'Sale bill').fill('Cash Memo');
      await press(page, 'Done');
      const sample = () => page.getByTitle('Live preview').getAttribute('srcdoc');
      await expect.poll(sample).toContain('Cash Memo');
      expect(await sample()).toContain(logo?.data);

      await open(/^Bill fields/);
      await press(page, 'New field');
      await fill(page, { 'Field name': 'Vehicle' });
      for (const name of ['Must be filled', 'Print on bills']) await toggle(page, name).check();
      await press(page, 'Save');
      await button(page, 'Delete Vehicle').waitFor();

      await page.goto('/sales/new');
      await choose(page, 'Cash');
      await addPen(page);
      await expect.poll(() => field(page, 'Vehicle').getAttribute('aria-required')).toBe('true');
      await fill(page, { Vehicle: 'MH 12 AB 1234' });
      await press(page, 'Save');
      await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
      await press(page, /^Print/);
      const printed = await page.getByTitle('Page', { exact: true }).getAttribute('srcdoc');
      for (const part of ['Cash Memo', 'MH 12 AB 1234', logo?.data]) expect(printed).toContain(part);
    },
    180_000,
  );

  test('the address contains the section, and a logo that is too large as a PNG gets a white background', async () => {
    const { page } = await openShop({ width: 360, path: '/settings' });
    await fill(page, { 'Search settings': 'logo' });
    await press(page, /^Logo & signature/);
    await chooseLogo(page, Buffer.from('no picture'));
    await shows(page, 'That file is not a PNG or JPEG picture.');
    await chooseLogo(page, await clearLogo(page, true));
    await shows(page, 'Picture saved');
    const [logo] = await rowsOn(page, 'SELECT data FROM company_assets');
    const corner = await page.evaluate(async (data) => {
      const pen = new OffscreenCanvas(1, 1).getContext('2d');
      pen?.drawImage(
        await createImageBitmap(new Blob([Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))])),
        0,
        0,
      );
      return [...(pen?.getImageData(0, 0, 1, 1).data ?? [])];
    }, `${logo?.data}`);
    expect([`${logo?.data}`.slice(0, 4), corner]).toEqual(['/9j/', [255, 255, 255, 255]]);

    await page.goBack();
    await expect.poll(() => field(page, 'Search settings').inputValue()).toBe('logo');
    await fill(page, { 'Search settings': '' });
    await press(page, /^Appearance/);
    await choose(page, 'हिंदी');
    await page.getByRole('radio', { name: 'हिंदी', checked: true }).waitFor();
    await page.reload();
    await choose(page, 'English');
    await shows(page, 'Brand colour');
    await page.goBack();
    await field(page, 'Search settings').waitFor();

    // Opened by a link, the section has no page behind it. Its back button must still lead to the list of settings.
    await page.goto('/settings?section=loyalty');
    await press(page, 'Settings');
    await field(page, 'Search settings').waitFor();
    expect(new URL(page.url()).search).toBe('');
  }, 180_000);
});
