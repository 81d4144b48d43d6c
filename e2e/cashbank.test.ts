/*
 * Drives the cash, bank, cheque and accounts pages in a browser and checks what they show after
 * each step. Each test opens its own shop: the first enters its data on the screen, the other two
 * put theirs in through `fill`. Within a test the steps build on each other, since each balance
 * results from the steps before it, so they cannot be reordered. The first test also queries the
 * database behind the open page, to see which rows were saved.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { booksOn } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, fill, inBrowser, press, sheet, shows } from './steps';

const tab = (page: Page, name: string) => page.getByRole('radio', { name }).click();
/**
 * Passes at once if no dialog is open, so it has to follow the press that closes one. Without it,
 * the next press could meet a sheet that is still there.
 */
const closed = (page: Page) => page.getByRole('dialog').waitFor({ state: 'detached' });

/** The button that opens or closes a group in the chart of accounts. `verb` is "Hide" while the group is open. */
const branch = (page: Page, name: string, verb: 'Show' | 'Hide') => button(page, `${verb} what is in ${name}`);

inBrowser('cash and bank', () => {
  test.each([1280, 390])(
    'at %i px cash is corrected, deposited once, and the deposit changed and deleted',
    async (width) => {
      const { page } = await openShop({ width, path: '/cash-bank?add=1' });
      await fill(page, { 'Account Display Name': 'Current' });
      await press(page, 'Save');
      await closed(page);
      await tab(page, 'Cash In Hand');
      await press(page, 'Adjust Cash');
      await fill(page, { 'Enter Amount': '1,000' });
      await shows(sheet(page), 'New Cash Balance: ₹1,000.00');
      await press(page, 'Save');
      await closed(page);

      /** Checks the cash balance, then opens the bank account, whose row shows the bank balance. */
      async function holds(cash: string, bank: string) {
        await shows(page, `Cash In Hand${cash}`);
        await tab(page, 'Bank Accounts');
        // Choosing this tab brings up a sheet here. It has to be awaited, because an Escape sent
        // too early would close nothing and leave the sheet over the row.
        await sheet(page).waitFor();
        await page.keyboard.press('Escape');
        // The balance is part of the button's name, so this press is also the check: no button
        // matches while the row shows another amount.
        await press(page, new RegExp(`^Current ?${bank}$`));
      }
      // Starts from the bank account's page, where `holds` ends, and returns to the cash tab,
      // where the next `holds` begins.
      async function backToCash() {
        await closed(page);
        await press(page, 'Back');
        await tab(page, 'Cash In Hand');
      }

      await holds('₹1,000.00', '₹0.00');
      await press(page, 'Deposit / Withdraw');
      await press(page, 'Cash to Bank Transfer');
      // A third decimal is refused, and the form stays open for the next amount.
      await fill(page, { Amount: '250.005' });
      await press(page, 'Save');
      await shows(page, 'Enter a number, like 120 or 99.50');
      await fill(page, { Amount: '250.5' });
      // Both clicks run in one script inside the page, with nothing awaited between them, so the
      // form has little chance to close before the second. Only one deposit may result: 1,000 −
      // 250.50 = 749.50, where two would leave 499.00.
      await button(page, 'Save').evaluate((save: HTMLElement) => [save.click(), save.click()]);
      await backToCash();
      await holds('₹749.50', '₹250.50');
      const books = await booksOn(page);
      // Amounts are in hundredths of a rupee. The cash adjustment of 1,000 is in the same table as
      // the deposit, which makes two rows; a deposit saved twice would add a third.
      expect(await books.evaluate(({ db }) => db.getAll('SELECT amount_minor FROM cash_transfers ORDER BY 1'))).toEqual(
        [{ amount_minor: 25_050 }, { amount_minor: 100_000 }],
      );

      await press(page, /^Cash Deposit/);
      await press(sheet(page), 'View/Edit');
      // The new amount replaces the old one: 1,000 − 300 = 700, not 749.50 − 300.
      await fill(page, { Amount: '300' });
      await press(page, 'Update');
      await backToCash();
      await holds('₹700.00', '₹300.00');

      await button(page, /^Cash Deposit/).click({ button: 'right' });
      await press(page, 'Delete');
      await press(page, 'OK');
      await backToCash();
      await holds('₹1,000.00', '₹0.00');

      await page.goto('/accounting');
      await fill(page, { 'Search accounts': 'cash added' });
      // Cash added by hand is credited under Capital Account and is no income, so Incomes stays at
      // zero below.
      await shows(branch(page, 'Adjustments', 'Hide'), '₹1,000.00', 'Cr');
      await branch(page, 'Capital Account', 'Hide').waitFor();
      await fill(page, { 'Search accounts': 'incomes' });
      await shows(branch(page, 'Incomes', 'Hide'), '₹0.00');
    },
  );

  test('one of two cheques of a sale is deposited, can then not be changed, and is reopened', async () => {
    const { page, ids } = await openShop({
      stock: 'small',
      path: '/cash-bank/cheques',
      async fill(company, shop) {
        const { bill, line } = counterOf(company, shop, todayIso());
        const receivedRows = [500_000n, 100_000n].map((amountMinor, n) => ({
          id: `${n}`,
          mode: 'cheque',
          amountMinor,
        }));
        await bill('sale', { partyId: shop.asha, lines: [line('pen', 60)], receivedRows });
      },
    });
    // Both cheques belong to the same sale and their cards have the same name, so only the amount
    // tells them apart.
    const card = (amount: string) =>
      page.getByRole('group', { name: 'Sale · Asha Stores' }).filter({ hasText: amount });
    await shows(card('₹1,000.00'), /^Open$/);
    await press(card('₹5,000.00'), 'Deposit');
    await press(page, /^Deposit To/);
    await press(page, 'Current');
    await press(page, 'Save');
    await shows(card('₹5,000.00'), 'Deposited to Current');

    await page.goto(`/cash-bank/banks/${ids.bank}`);
    await shows(button(page, /^Cheque Deposit/), '₹5,000.00');
    const refusals = {
      'View/Edit': 'Re-open the cheque to edit this transaction',
      Delete: 'Cannot delete this transaction',
    };
    // The row is pressed again for each action. The bank's side of a deposited cheque can be
    // neither edited nor deleted; the way back is to reopen the cheque, which takes the 5,000 out
    // of the bank again.
    for (const [action, refusal] of Object.entries(refusals)) {
      await press(page, /^Cheque Deposit/);
      await press(sheet(page), action);
      await shows(page, refusal);
    }

    await page.goto('/cash-bank/cheques');
    await press(card('₹5,000.00'), 'Re-Open');
    await press(page, 'OK');
    // The pattern is anchored because "Re-Open" contains the same word.
    await shows(card('₹5,000.00'), /^Open$/);
    await card('₹5,000.00').getByText('₹5,000.00').click({ button: 'right' });
    await shows(sheet(page), /added transaction$/, /deleted transaction$/);
    await page.keyboard.press('Escape');
    await tab(page, 'Bank Accounts');
    await shows(button(page, /^Current/), '₹0.00');
  });

  test('parties are in two collapsed groups, a search expands the one with the match, and only visible rows are rendered', async () => {
    const { page } = await openShop({
      path: '/accounting',
      async fill({ db, hlc, deviceId, orgId, companyId }) {
        const { parties } = createRepos(db, hlc, deviceId);
        // Every party is of the kind "both", so the kind cannot be what puts it in one group or
        // the other.
        const add = (name: string, side: 'receivable' | 'payable', amountMinor: bigint) =>
          parties.save({
            orgId,
            companyId,
            fields: { name, kind: 'both' },
            opening: { side, amountMinor, asOf: '2025-04-01' },
          });
        await add('Asha Stores', 'receivable', 125_050n);
        await add('Vikas Agencies', 'payable', 80_000n);
        for (let n = 0; n < 120; n++) await add(`Buyer ${n}`, 'receivable', 0n);
      },
    });
    const search = (text: string) => fill(page, { 'Search accounts': text });
    // A group outside the visible part is not in the page at all, so this scrolls by 300 pixels at
    // a time until its button exists. The pointer is moved first because the wheel acts on what is
    // under it.
    const reach = async (name: string) => {
      await page.mouse.move(200, 500);
      await expect.poll(() => page.mouse.wheel(0, 300).then(() => branch(page, name, 'Show').count())).toBe(1);
    };
    await search('sundry');
    // Asha and the 120 buyers make 121 accounts. The buyers owe nothing, so the total is Asha's
    // 125,050 hundredths.
    await shows(branch(page, 'Sundry Debtors', 'Show'), '₹1,250.50', 'Dr', '121 accounts');
    await shows(branch(page, 'Sundry Creditors', 'Show'), '₹800.00', 'Cr');
    await search('accounts receivable');
    await shows(page, 'No account matches');
    await search('accounts payable');
    // The message quotes the search, so the one left from the search before cannot satisfy this
    // check.
    await shows(page, 'No account matches “accounts payable”');

    await search('asha');
    await branch(page, 'Sundry Debtors', 'Hide').waitFor();
    await shows(page, 'Asha Stores');
    await search('');
    await reach('Sundry Debtors');
    // `count` does not wait, so this relies on `reach` having found the group collapsed again.
    expect(await page.getByText('Asha Stores').count()).toBe(0);

    await search('buyer');
    await shows(page, 'Buyer 0');
    expect(await page.getByText(/^Buyer/).count()).toBeLessThan(50);
  });
});
