/*
 * Builds the first records of a shop through the bill and purchase editors in a real browser, then
 * checks the screen against rows read from the page's database. Each test opens its own shop with
 * openShop, so no test depends on another. The first two start with an empty shop and add parties
 * and items from within an editor. The last two have their data written before the page opens, and
 * then measure the layout inside the page. Database amounts are in minor units: ₹50.00 is stored
 * as 5000.
 */
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { toDecimal } from '@/domain/money/decimal';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, field, fill, inBrowser, press, rowsOn, scan, sheet, shows } from './steps';

inBrowser('the first bills of a shop', () => {
  test('a customer and an item that are added from within a bill get the searched names, and are put on the bill', async () => {
    const { page } = await openShop({ width: 360, path: '/sales/new' });
    await press(page, /^Customer/);
    await sheet(page).getByRole('textbox').fill('Asha Verma');
    await press(page, 'New party');
    await press(sheet(page), 'Save');
    await button(page, /^Customer Asha Verma/).waitFor();
    await press(page, 'Add item');
    await sheet(page).getByRole('textbox').fill('Ruled Notebook');
    await press(page, 'New item');
    const code = field(page, 'Item code');
    // The scanned code has to land in the field that has the focus, so the focus is set first. The
    // value is read again after the price is filled in, to see that the code is still complete.
    await code.focus();
    await scan(page, '8901234500017');
    await fill(page, { 'Sale price': '50' });
    expect(await code.inputValue()).toBe('8901234500017');
    await press(sheet(page), 'Save');
    await press(page, 'Add');
    await button(page, 'Ruled Notebook, 1 × ₹50.00').waitFor();

    const date = field(page, 'Invoice date');
    // The text has the right form, but February has no 31st day, so Save must answer with a
    // message and leave the editor open.
    await date.fill('31/02/2026');
    await press(page, 'Save');
    await shows(page, 'Enter a valid date');
    // A short date is read with the day first: 1.4.26 becomes 01/04/2026. The field rewrites it
    // when it loses the focus, which is why blur comes before the check.
    await date.fill('1.4.26');
    await date.blur();
    expect(await date.inputValue()).toBe('01/04/2026');
    await press(page, 'Save');
    // The address gets the bill's 36-character id once it is saved, so the database is read only
    // after this wait.
    await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
    await shows(page, 'Asha Verma', 'Dated 01/04/2026');
    expect(await rowsOn(page, 'SELECT doc_date, grand_total_minor FROM invoices')).toEqual([
      { doc_date: '2026-04-01', grand_total_minor: 5000 },
    ]);
  });

  test('an item that is added from within its purchase is in stock once, and its opening stock does not count as profit', async () => {
    const { page } = await openShop({ width: 390, path: '/purchases/new' });
    await press(page, 'Supplier');
    await sheet(page).getByRole('textbox').fill('Saree House');
    await press(page, 'New party');
    await press(sheet(page), 'Save');
    await press(page, 'Add item');
    await sheet(page).getByRole('textbox').fill('Saree');
    await press(page, 'New item');
    await shows(page, 'No opening stock needed: stock is added when goods come in');
    // count() does not wait. The hint that is awaited above proves that the form has been drawn,
    // so a zero here means that the field is really absent.
    expect(await field(page, 'Opening quantity').count()).toBe(0);
    await press(sheet(page), 'Save');
    await fill(page, { Qty: '20', 'Purchase price': '1500' });
    await press(page, 'Add');
    await press(page, 'Save');
    await page.waitForURL(/\/purchases\/[0-9a-f-]{36}$/);
    await shows(page, 'Saree House');
    // A single row of 20 shows that the purchase alone brought the goods in. An opening stock
    // saved with the item would be a second row.
    expect(await rowsOn(page, 'SELECT qty_delta FROM stock_movements')).toEqual([{ qty_delta: '20' }]);

    await page.goto('/items');
    await press(page, /^Saree/);
    await press(page, 'Adjust stock');
    await fill(page, { 'Quantity to add': '11' });
    // 20 pieces from the purchase and 11 more make 31.
    await shows(page, 'Stock after this change: 31');
    await press(page, 'Enter existing stock as opening stock');
    await fill(page, { 'Opening quantity': '11', 'Opening stock price per unit': '800' });
    await shows(page, /^Stock now: 31/);
    await press(page, 'Save');
    // 20 × ₹1,500 from the purchase plus 11 × ₹800 of opening stock is ₹30,000 + ₹8,800 = ₹38,800.
    await shows(page, '₹38,800.00');
    const equity = "SELECT credit_minor FROM journal_lines WHERE account_code = 'OPENING_EQ'";
    // 11 × ₹800 = ₹8,800, or 880,000 in minor units. It is credited to the opening equity account,
    // so it does not appear as income.
    expect(await rowsOn(page, equity)).toEqual([{ credit_minor: 880_000 }]);
  });

  test('the longest name stays within its button, and pushes no amount out of its row', async () => {
    const name = 'Shri Annapurna Kirana and General Stores Private Limited, Nayi Mandi, Gate 3';
    const { page } = await openShop({
      stock: 'small',
      width: 360,
      path: '/sales',
      async fill(company, shop) {
        // Both names are replaced before the bill is made, so the bill is written with the long
        // names already in place.
        await company.db.execute('UPDATE parties SET name = ? WHERE id = ?', [name, shop.bina]);
        await company.db.execute('UPDATE items SET name = ? WHERE id = ?', [name, shop.pen]);
        const { line, bill } = counterOf(company, shop, todayIso());
        await bill('sale', { partyId: shop.bina, lines: [line('pen', 1)] });
      },
    });
    /** Texts that reach beyond the right edge of their button or row. */
    const overflowing = () =>
      page.evaluate(() =>
        [...document.querySelectorAll('[role=button] *')]
          .filter((part) => part.checkVisibility())
          .filter((part) => {
            // Each part is compared with the nearest button around it. One pixel of tolerance
            // keeps fractions of a pixel from counting as overflow.
            const edge = part.closest('[role=button]')?.getBoundingClientRect().right ?? 0;
            return part.getBoundingClientRect().right > edge + 1;
          })
          .map((part) => part.textContent),
      );
    // The name holds only letters, digits, spaces and commas, so it can go into the pattern
    // unescaped. Waiting for this row matters: on a page that is still empty, nothing overflows
    // and the check would pass too early.
    const row = new RegExp(`^${name}.*₹118`);
    await button(page, row).waitFor();
    expect(await overflowing()).toEqual([]);
    await page.goto('/sales/new');
    // The party and the item have the same name, so the same pattern picks the customer in the
    // first sheet and the item in the second.
    for (const one of [/^Customer/, /^Shri Annapurna/, 'Add item', /^Shri Annapurna/]) await press(page, one);
    await button(sheet(page), /^Item/).waitFor();
    expect(await overflowing()).toEqual([]);
  });

  test('an amount of ₹99,99,99,999.00 is complete and large enough to read on every card', async () => {
    const {
      page,
      ids,
      more: bill,
    } = await openShop({
      stock: 'small',
      width: 360,
      path: '/sales',
      fill(company, shop) {
        const { line, bill } = counterOf(company, shop, todayIso());
        // Without tax the total stays equal to the price. One pen at 999999999 gives
        // ₹99,99,99,999.00 in Indian digit grouping.
        const dear = { ...line('pen', 1, '999999999'), taxCode: 'none', gstRate: toDecimal('0') } as const;
        // The result of the bill is returned, so that openShop hands it back as `more`. The test
        // needs it for the bill's own address.
        return bill('sale', { partyId: shop.bina, lines: [dear] });
      },
    });
    /**
     * Amounts that cannot be read in full: cut off, broken into two lines, smaller than 12 pixels or beyond the edge of
     * the page.
     */
    const unreadable = () =>
      page.evaluate(() => {
        const parts = [...document.querySelectorAll('[role=main] *')];
        // Only elements without children whose whole text is an amount are measured. A container
        // would report the size of everything in it.
        const amounts = parts.filter(
          (part) => part.checkVisibility() && part.childElementCount === 0 && /^₹[\d,.]+$/.test(part.textContent ?? ''),
        );
        const text = document.createRange();
        const wrong = amounts.filter((part) => {
          // The range measures the text itself, while the element gives the size of its box. Text
          // wider than its box is cut off, and more than one rectangle means that the text was
          // broken into lines.
          text.selectNodeContents(part);
          const { width, right } = part.getBoundingClientRect();
          const size = Number.parseFloat(getComputedStyle(part).fontSize);
          const broken = text.getClientRects().length > 1;
          return broken || text.getBoundingClientRect().width > width || right > innerWidth || size < 12;
        });
        return wrong.map((part) => part.textContent);
      });
    for (const path of ['/', '/sales', `/sales/${bill}`, `/parties/${ids.bina}`, '/parties', '/reports/sale']) {
      await page.goto(path);
      // A page without amounts would also give an empty list, so the amount must be visible before
      // anything is measured.
      await shows(page, '₹99,99,99,999.00');
      for (const width of [320, 360, 1366]) {
        await page.setViewportSize({ width, height: 800 });
        // The layout needs a moment to settle after the resize, so the check is repeated until it
        // holds. The message tells which page and width failed.
        await expect.poll(unreadable, { message: `${path} at ${width}` }).toEqual([]);
      }
    }
  });
});
