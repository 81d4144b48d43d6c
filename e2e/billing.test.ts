/*
 * Works the billing screen in a real browser the way a cashier does: by taps, by keys alone, and
 * with a hand scanner. Each test opens a shop of its own and checks what the screen shows. Most
 * also read the bills from the page's database, since a bill can look right and still be stored
 * twice or not at all. Amounts in the database are in paise, those on the screen in rupees. Saving
 * and sending take time, so such checks poll instead of looking once.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { booksOn } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, choose, field, inBrowser, press, rowsOn, scan, sheet, shows } from './steps';

/**
 * Counts sales alone, so purchases that a shop starts with do not disturb the comparison.
 */
const billsOn = async (page: Page) =>
  (await booksOn(page)).evaluate(({ db }) =>
    db.getAll("SELECT payment_mode, grand_total_minor, sync_status FROM invoices WHERE doc_type = 'sale'"),
  );

/**
 * The nine taps are one for Cash, seven in the list below and one for Save. An extra step in the
 * screen makes a `press` fail.
 */
async function sellThreeForCash(page: Page) {
  await choose(page, 'Cash');
  for (const name of ['Add item', /^Pen/, 'Add & new', /^Notebook/, 'Add & new', /^Soap/, 'Add']) {
    await press(page, name);
  }
  for (const part of [page.getByText('₹540.00'), button(page, 'Save'), button(page, 'Add item')]) {
    // The distance from the lower edge of the element to that of the window. With a window of 640
    // and an element that ends at 600 it is 40; a negative number means that the cashier would
    // have to scroll, which is more than the nine taps.
    const roomBelow = () => part.evaluate((element) => innerHeight - element.getBoundingClientRect().bottom);
    await expect.poll(roomBelow).toBeGreaterThanOrEqual(0);
  }
  // Both clicks happen within one call in the page, so the screen cannot change between them. The
  // app has to ignore the second one by itself.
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
    await expect.poll(() => billsOn(phone)).toEqual([bill]);

    // Each device gets the other's bill from the service, so this also checks what the service has stored.
    const laptop = await visit({ width: 1366, path: '/sales/new' });
    await sellThreeForCash(laptop);
    // The same bill was made on each device, so both lists must grow to two equal bills once the
    // devices have exchanged them.
    for (const page of [laptop, phone]) await expect.poll(() => billsOn(page)).toEqual([bill, bill]);
  }, 120_000);

  test('the second half of a double tap on "Add" does not reach "Save", which lies under it', async () => {
    const { page } = await openShop({ stock: 'small', width: 360, path: '/sales/new' });
    for (const name of ['Add item', /^Pen/]) await press(page, name);
    const add = button(page, 'Add');
    // Hovering waits until the button has stopped moving, so the position measured next is the
    // final one.
    await add.hover();
    // Runs entirely inside the page. Calls from the test would take too long to catch the moment
    // just after the sheet has gone.
    const { finger, meets } = await add.evaluate(async (pressed: HTMLElement) => {
      const { x, y, width, height } = pressed.getBoundingClientRect();
      const finger = { x: x + width / 2, y: y + height / 2 };
      // `click()` sends no pointer events, so the press that comes before a real tap is sent by
      // hand.
      pressed.dispatchEvent(new PointerEvent('pointerdown', { clientX: finger.x, clientY: finger.y, bubbles: true }));
      pressed.click();
      // Gives the page time to work, turn by turn, until the button has left the document. The
      // next line then looks at once at what lies under the finger.
      while (pressed.isConnected) await new Promise((next) => setTimeout(next));
      return { finger, meets: document.elementFromPoint(finger.x, finger.y)?.closest('[role=button]')?.textContent };
    });
    expect(meets).toBeUndefined();
    const later = () =>
      page.evaluate(({ x, y }) => document.elementFromPoint(x, y)?.closest('[role=button]')?.textContent, finger);
    // Proves that Save really does lie at this spot. Without it, the check above would also pass
    // if the layout changed and nothing were there.
    await expect.poll(later).toBe('Save');
  });

  test('a double tap on "Delete Bill" opens the question, but does not answer it', async () => {
    const { page, ids } = await openShop({ stock: 'traded', width: 360 });
    await page.goto(`/sales/${ids.sale}`);
    const remove = button(page, 'Delete Bill');
    await remove.scrollIntoViewIfNeeded();
    const { x, y, width, height } = (await remove.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    // Clicks at a fixed point of the screen and not on an element, so the second click lands on
    // whatever has appeared there by then.
    await page.mouse.dblclick(x + width / 2, y + height / 2, { delay: 50 });
    const answer = await button(sheet(page), 'Delete').boundingBox();
    // The answer must lie less than one button height from the button that was tapped, so that the
    // second tap could have hit it. With a height of 48 and a top of 600, its top has to be
    // between 552 and 648.
    expect(Math.abs(y - (answer?.y ?? 0))).toBeLessThan(height);
    expect(await billsOn(page)).toHaveLength(1);
  });

  test('a sale of three items takes thirty keys besides the typed text, and no mouse', async () => {
    const { page } = await openShop({ stock: 'small', width: 1366, path: '/sales/new' });
    const focused = () => page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent);
    const reaches = (name: RegExp) => expect.poll(focused).toMatch(name);
    let keys = 0;
    // Takes the place of the imported `press` within this test and counts the keys: "Control+s"
    // counts as two. Text entered with `type` is not counted.
    async function press(key: string) {
      keys += key.split('+').length;
      await page.keyboard.press(key);
    }
    // Types at the speed of a person. Faster keys would count as a hand scanner.
    const type = (text: string) => page.keyboard.type(text, { delay: 60 });

    await reaches(/^Customer/);
    await press('Enter');
    await reaches(/^Search/);
    await type('bina');
    await press('Enter');
    await reaches(/^Add item$/);
    await press('Enter');
    for (const [name, qty] of [
      ['pen', '2'],
      ['NOTE1', '4'],
      ['soap', '3'],
    ] as const) {
      await reaches(/^Search/);
      await type(name);
      await press('Enter');
      await reaches(/^Qty$/);
      await type(qty);
      // Enter moves through the remaining fields until the search for the next item has the focus.
      // Each of these keys counts, so an additional field on the way uses up the limit of thirty.
      while ((await focused()) !== 'Search or choose an item') await press('Enter');
    }
    await press('Escape');
    await reaches(/^Add item$/);
    await press('Control+s');
    await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
    expect(keys).toBeLessThanOrEqual(30);
    // No payment mode was chosen for this customer, so the bill is on credit. 178,100 paise are
    // ₹1,781.00.
    await expect.poll(() => billsOn(page)).toMatchObject([{ payment_mode: 'credit', grand_total_minor: 178_100 }]);
  });

  test('a hand scanner adds thirty items without a pause, and leaves no code in a field', async () => {
    const { page } = await openShop({ stock: 'small', width: 1366, path: '/sales/new' });
    const [pen, notebook, soap] = ['PEN1', 'NOTE1', '8901234567890'] as const;
    // Repeats the three codes in turn: `each(3)` gives nine codes, three of each item.
    const each = (times: number) => Array<string[]>(times).fill([pen, notebook, soap]).flat();
    const cards = (qty: number) =>
      Promise.all(
        ['Pen, # × ₹100.00', 'Notebook, # × ₹250.00', 'Soap, # × ₹120.00'].map((card) =>
          button(page, card.replace('#', `${qty}`)).waitFor(),
        ),
      );

    await press(page, 'Add item');
    const search = field(page, 'Search or choose an item');
    await search.fill('so');
    // One scan of each item and three more rounds make 4 of each, 12 in all. The unknown code is
    // reported, but must not stop the codes after it.
    await scan(page, pen, 'LOST1', notebook, soap, ...each(3));
    await shows(sheet(page), 'Items: 3 · Qty: 12', 'No item has the code LOST1');
    // The scanner types like a keyboard, and the search field has the focus. Its text must still
    // be what the cashier typed.
    expect(await search.inputValue()).toBe('so');
    await press(page, 'Done');
    await cards(4);

    // The scans also add to the line that is open in the sheet: its quantity changes from 4 to 9.
    await press(page, 'Notebook, 4 × ₹250.00');
    const boxes = () => sheet(page).getByRole('textbox');
    const boxTexts = () => boxes().evaluateAll((all) => all.map((box) => (box as HTMLInputElement).value));
    const before = await boxTexts();
    await field(page, 'Qty').focus();
    await scan(page, 'LOST2', ...each(2));
    await field(page, 'Price').focus();
    await scan(page, ...each(3), 'LOST3');
    await shows(sheet(page), 'Items: 3 · Qty: 27', 'No items found for these codes: LOST1, LOST2, LOST3');
    // Two rounds and then three add 5 to each item: 4 becomes 9, and 3 × 9 = 27. Every other field
    // of the open line must keep its text, including the price, which had the focus during the
    // second part.
    expect(await boxTexts()).toEqual(before.map((text) => (text === '4' ? '9' : text)));
    await press(sheet(page), 'Close');
    await cards(9);

    const received = field(page, 'Amount');
    // Filling also focuses the field, so the next three codes arrive while the cashier is entering
    // the amount.
    await received.fill('500');
    await scan(page, pen, notebook, soap);
    await cards(10);
    expect(await received.inputValue()).toBe('500');

    // Scanning works while the date or the number field has the focus, and does not change its text.
    for (const name of ['Invoice date', 'Invoice number']) {
      const before = await field(page, name).inputValue();
      await field(page, name).focus();
      await scan(page, pen, notebook, soap);
      // Each turn of the loop adds one of every item: 11 after the date field, 12 after the number
      // field.
      await cards(name === 'Invoice date' ? 11 : 12);
      expect(await field(page, name).inputValue()).toBe(before);
    }

    await press(page, 'Back');
    await press(sheet(page), 'Discard');
    await page.waitForURL(/\/sales$/);
    expect(await page.getByRole('dialog').count()).toBe(0);
    // A discarded bill must leave nothing behind in the database.
    expect(await billsOn(page)).toEqual([]);
  });

  test('codes that are scanned while a batch is being chosen are added afterwards, and do not become a quantity', async () => {
    const { page } = await openShop({
      stock: 'small',
      width: 1366,
      path: '/sales/new',
      settings: { 'item_fields.batch': true },
      async fill(company, shop) {
        // Soap now needs a batch. The purchase below brings in 10 pieces of batch B1, so there is
        // one to choose.
        await company.db.execute('UPDATE items SET track_batch = 1 WHERE id = ?', [shop.soap]);
        const { bill, line } = counterOf(company, shop, '2025-05-01');
        const batch = { batchNo: 'B1', mrp: null, modelNo: '', size: '', mfgDate: null, expDate: null };
        await bill('purchase', { partyId: shop.vikas, lines: [{ ...line('soap', 10), batch }] });
      },
    });
    await button(page, 'Add item').waitFor();
    await scan(page, '8901234567890');
    const qty = field(sheet(page), 'Qty B1');
    await qty.waitFor();
    await scan(page, 'PEN1');
    await qty.fill('2');
    // With the code before the quantity was entered, three codes are waiting now: PEN1 twice and
    // NOTE1 once. With 2 pieces of soap this makes 3 items and a quantity of 5.
    await scan(page, 'NOTE1', 'PEN1');
    expect(await qty.inputValue()).toBe('2');
    await press(sheet(page), 'Save · 2');
    await shows(page, 'Items: 3 · Qty: 5');
  });

  test('an empty bill that stays open overnight gets the new date, and the first number of the new year', async () => {
    const settings = { 'sale.time_on_txn': true, 'sale.cash_by_default': true };
    const { page } = await openShop({ stock: 'small', width: 390, settings });
    // The clock is set before the billing page opens, so the page starts in this evening. 31 March
    // is the last day of the Indian financial year, in which the numbers run. The clock keeps
    // running, so the times below are compared without their last digit.
    await page.clock.install({ time: new Date('2027-03-31T21:40') });
    await page.goto('/sales/new');
    const isDated = async (date: string, time: string) => {
      await expect.poll(() => field(page, 'Invoice date').inputValue()).toBe(date);
      expect(await field(page, 'Time').inputValue()).toMatch(time);
    };
    await isDated('31/03/2027', '21:4');
    await scan(page, 'PEN1');
    await press(page, 'Save & new');
    // The bill that is now on the screen is empty and would get number 2. This is the one that
    // stays open.
    await shows(page, /^Next 2$/);

    // Moves the clock to the next morning, as if the laptop had been closed overnight.
    await page.clock.fastForward('11:25:00');
    // 21:40 plus 11 hours and 25 minutes is 09:05 on the next day.
    await isDated('01/04/2027', '09:0');
    await shows(page, /^Next 1$/);
    await scan(page, 'PEN1');
    await press(page, 'Save');
    await shows(page, 'Dated 01/04/2027');
    // Both bills have number 1, which is allowed because their dates lie in different financial
    // years.
    expect(await rowsOn(page, 'SELECT number, doc_date FROM invoices ORDER BY doc_date')).toEqual([
      { number: '1', doc_date: '2027-03-31' },
      { number: '1', doc_date: '2027-04-01' },
    ]);
  });
});
