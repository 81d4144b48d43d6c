/*
 * Drives the print preview in a real browser and compares what it shows with what reaches the
 * print dialog, the chat link and the database. The first test makes a sale and then a payment for
 * it, and sends each record in four ways. The order counts, because the payment starts from the
 * preview that the sale left open. The second test opens a challan by its address as a biller and
 * goes on printing without a network.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { readText } from '@/printing/testing';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, field, fill, inBrowser, press, rowsOn, sheet, shows, watchDialog } from '../steps';

async function save(page: Page) {
  await press(page, 'Save');
  // The address ends in the record's 36-character id only once the save has gone through, so later
  // steps can rely on a stored record.
  await page.waitForURL(/\/[0-9a-f-]{36}$/);
}

async function sellTwoPens(page: Page) {
  for (const name of [/^Customer/, /^Asha/, 'Add item', /^Pen/]) await press(page, name);
  await fill(page, { Qty: '2' });
  await press(page, 'Add');
  await save(page);
}

async function receiveAHundred(page: Page) {
  for (const name of ['Close preview', 'Receive Payment']) await press(page, name);
  // Waits until the form has filled in the full amount due, so that this cannot overwrite the 100
  // typed next. Paying less than 236 also gives the receipt a total different from the invoice's.
  await expect.poll(() => field(page, 'Amount received').inputValue()).toBe('236.00');
  await fill(page, { 'Amount received': '100' });
  await save(page);
}

inBrowser('the print preview', () => {
  test.each([412, 1440])(
    'at %i px a sale and its payment can be sent with all four buttons',
    async (width) => {
      const { page } = await openShop({ width, stock: 'small', path: '/sales/new' });
      const printed = await watchDialog(page);
      // Answers for WhatsApp with an empty page, so the new tab loads without reaching the real
      // service.
      await page.context().route('https://api.whatsapp.com/**', (route) => route.fulfill({ body: '' }));
      // The two records differ in theme, colour and paper, so the second cannot pass on choices
      // left over from the first. The look is a piece of HTML that appears only when the choice
      // has taken effect.
      const records = [
        {
          make: sellTwoPens,
          table: 'invoices',
          title: 'Tax Invoice',
          total: '236.00',
          theme: 'GST',
          colour: 'Teal',
          look: 'class="box"',
          paper: 'A5',
        },
        {
          make: receiveAHundred,
          table: 'payments',
          title: 'Payment Receipt',
          total: '100.00',
          theme: 'Modern',
          colour: 'Red',
          look: 'background:#b52a2a',
          paper: 'Letter',
        },
      ];
      for (const { make, table, title, total, theme, colour, look, paper } of records) {
        await make(page);
        await press(page, 'Print');
        for (const choice of [theme, colour, paper]) await press(page, choice);
        const shown = () => page.getByTitle('Page', { exact: true }).getAttribute('srcdoc');
        // The preview is redrawn after the choices, so this polls before the HTML is kept for
        // comparison. The s flag lets the pattern run across line breaks, from the page size to
        // the look.
        await expect.poll(shown).toMatch(new RegExp(`size:${paper} portrait.*${look}`, 'is'));
        const html = await shown();
        await shows(page.frameLocator('iframe[title=Page]').locator('body'), 'Asha Stores');

        await press(page, 'Print');
        await shows(page, 'Sent to the printer');
        await press(page, 'Download PDF');
        await shows(page, 'Choose "Save as PDF" in the print dialog.');
        await press(page, 'Print receipt');
        await shows(page, 'Receipt sent to the printer');
        await expect.poll(async () => printed.length).toBe(3);
        // Emptying the list here lets the next record count its three printouts from zero again.
        const [asPage, asPdf, receipt = ''] = printed.splice(0);
        expect([asPage, asPdf, receipt]).toEqual([html, html, expect.stringContaining('72mm')]);
        expect(readText(receipt)).toMatch(new RegExp(`${title} .*Asha Stores .*${total}`));

        await press(page, 'Share');
        expect(await button(sheet(page), 'Other apps').count()).toBe(0);
        // The wait for the new tab starts together with the press, since a tab that opened earlier
        // would be missed.
        const [chat] = await Promise.all([page.context().waitForEvent('page'), press(sheet(page), 'WhatsApp')]);
        await chat.waitForURL(/whatsapp/);
        expect(Object.fromEntries(new URL(chat.url()).searchParams)).toEqual({
          phone: '919876543210',
          text: expect.stringMatching(new RegExp(`^${title} \\S+ from Shanti Stores for ₹${total}$`)),
        });
        await chat.close();
        await shows(page, /^The message is ready/);
        // Three printouts and one share make 4. The single row also shows that no second record
        // was stored.
        await expect.poll(() => rowsOn(page, `SELECT print_count FROM ${table}`)).toEqual([{ print_count: 4 }]);
      }
    },
    120_000,
  );

  test('a challan can be printed directly by its address; a biller can print offline, and change only the theme', async () => {
    const { page, more: sale } = await openShop({
      keepsApp: true,
      role: 'biller',
      stock: 'small',
      fill(company, ids) {
        const { bill, line } = counterOf(company, ids, todayIso());
        return bill('sale', { partyId: ids.asha, lines: [line('pen', 2)] });
      },
    });
    const printed = await watchDialog(page);
    await page.goto(`/sales/${sale}/print?as=challan&run=print`);
    await shows(page, 'Sent to the printer');
    expect([await button(page, 'A5').isDisabled(), await button(page, 'Teal').isDisabled()]).toEqual([true, true]);
    await page.context().setOffline(true);
    await press(page, 'GST');
    await press(page, 'Print');
    // This list is not emptied between the two printouts, so it shows both in order: the challan
    // before the GST theme was chosen, and the one printed offline after it.
    await expect
      .poll(async () => printed.map((html) => [html.includes('Delivery Challan'), html.includes('class="box"')]))
      .toEqual([
        [true, false],
        [true, true],
      ]);
    await page.context().setOffline(false);
    await page.goto('/sales/none/print');
    await shows(page, 'Bill not found');
  });
});
