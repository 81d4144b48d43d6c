/*
 * Follows payments through the screens: receiving and cancelling, splitting one offline, and
 * paying an expense. Bills and accounts are written straight into the company's data before the
 * page is used, so the tests only act out the payments themselves. After each step the balance is
 * read from another page, such as the bill, the cash account or the list of payments, to show that
 * they agree. The steps of a test build on each other, so their order matters.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { toDecimal } from '@/domain/money/decimal';
import type { OpenCompany } from '@/scripts/demo/device';
import { openShop } from '@/scripts/rig/shop';
import { counterOf, type SmallShop } from '@/scripts/rig/smallShop';
import { button, field, figure, fill, inBrowser, press, sheet, shows } from './steps';

/**
 * One line with a quantity of 1 and no tax, so the bill's total is exactly the given amount.
 */
const untaxed = (rupees: string) => [
  { description: 'Work', qty: toDecimal('1'), unitPrice: toDecimal(rupees), gstRate: toDecimal('0') },
];
/**
 * Dates the bill today and resolves to its id, which the first test uses in the address of the
 * bill's page.
 */
const sale = (company: OpenCompany, shop: SmallShop, partyId: string, rupees: string) =>
  counterOf(company, shop, todayIso()).bill('sale', { partyId, lines: untaxed(rupees) });

const reads = (page: Page, name: string, amount: string) => shows(figure(page, name), amount);
/**
 * Polls, because the form may fill in or clear the field a moment after it appears.
 */
const holds = (page: Page, name: string, value: string) =>
  expect.poll(() => field(page, name).inputValue()).toBe(value);

inBrowser('payments', () => {
  test('a bill is paid from its page, owes again when the payment is cancelled, and is paid in part', async () => {
    // Set while the shop is being filled, which must be over before the bill's page is opened.
    let billId = '';
    const { page } = await openShop({
      stock: 'small',
      async fill(company, shop) {
        billId = await sale(company, shop, shop.bina, '120');
      },
    });
    await page.goto(`/sales/${billId}`);
    await press(page, 'Receive Payment');
    await holds(page, 'Amount received', '120.00');
    await shows(page, 'Payment-in · Bina Traders');
    // Only the bill from which the form was opened is ticked.
    expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(1);
    // Leaving the form must not record anything: when it is opened again, it still offers the full
    // 120.
    await press(page, 'Back');

    await press(page, 'Receive Payment');
    await holds(page, 'Amount received', '120.00');
    await press(page, 'Save');
    await shows(page, /^Used$/, /^Payment-in .* saved$/);
    // Kept to check later that the row in the list leads to this same payment.
    const paymentPage = page.url();
    await page.goBack();
    await reads(page, 'Balance', '₹0.00');
    await page.goto('/cash-bank/cash');
    await shows(page, '₹120.00');

    await page.goto('/sales/payments');
    await reads(page, 'Received', '₹120.00');
    await press(page, /^Bina Traders, .*Used$/);
    await page.waitForURL(paymentPage);
    await press(page, 'Cancel payment-in');
    await sheet(page).getByRole('textbox').fill('bounced');
    await press(sheet(page), 'Cancel payment-in');
    await shows(page, /— bounced$/);
    // A cancelled payment stays on record and can't be deleted as well.
    expect(await button(page, 'Delete payment-in').count()).toBe(0);
    await press(page, 'Back');
    await reads(page, 'Received', '₹0.00');
    // The cancelled payment keeps its row, which is faded, but no longer counts in the total
    // received.
    const row = button(page, /^Bina Traders, .*Cancelled$/);
    expect(await row.evaluate((one) => getComputedStyle(one).opacity)).toBe('0.6');
    await page.goto(`/sales/${billId}`);
    await reads(page, 'Balance', '₹120.00');

    await press(page, 'Receive Payment');
    await holds(page, 'Amount received', '120.00');
    await fill(page, { 'Amount received': '50' });
    await press(page, 'Save');
    await shows(page, /^Used$/);
    await page.goBack();
    // 120 − 50 = 70.
    await reads(page, 'Balance', '₹70.00');
  });

  test('a split payment is saved and amended without a network, and reaches a second device', async () => {
    const { page, visit } = await openShop({
      stock: 'small',
      width: 1440,
      keepsApp: true,
      // The two bills come to 180, which is 20 less than the payment of 50 + 150 below.
      async fill(company, shop) {
        await sale(company, shop, shop.asha, '100');
        await sale(company, shop, shop.asha, '80');
      },
    });
    // The service worker must be active before the network goes, since it has to serve the app
    // from then on. The empty callback keeps the registration, which can't be serialized, from
    // being returned to the test.
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    await page.goto('/sales');
    await page.getByText('Payments-in', { exact: true }).click();
    await shows(page, 'No payments received yet', 'All saved');
    await page.context().setOffline(true);

    await press(page, 'New payment-in');
    await shows(page, /^You are offline/);
    await press(page, /^Received from/);
    await press(sheet(page), /^Asha Stores/);
    await fill(page, { 'Amount received': '50' });
    await press(page, 'Add payment type');
    await press(page, /^Payment mode/);
    await sheet(page).getByText('UPI', { exact: true }).click();
    await fill(page, { Amount: '150' });
    await press(page, 'Save & new');
    await shows(page, /^Payment-in .* saved$/);
    // "Save & new" leaves an empty form for the next payment.
    await holds(page, 'Amount received', '');
    await press(page, 'Back');

    await page.getByText('UPI', { exact: true }).filter({ visible: true }).click();
    // The payment of 200 settles both bills, 100 + 80, and the remaining 20 stay as an advance.
    await shows(page, '₹20.00 Not linked');
    await press(page, /^Asha Stores, /);
    await press(page, 'Edit');
    await fill(page, { Description: 'At the counter' });
    // Going back with an unsaved change opens a sheet, and its Save stores the second version of
    // the payment.
    await page.goBack();
    await press(sheet(page), 'Save');
    await shows(page, /^v2$/, 'Bills settled', 'At the counter');

    await page.context().setOffline(false);
    const second = await visit({ path: '/sales/payments' });
    // The second device can only know of the payment through the service, so this waits until the
    // first has sent it. The row shows both payment types as one sum of 200.
    await button(second, /^Asha Stores, .*₹200\.00, Not linked$/).waitFor();
  });

  test('an expense is paid, unlinked and settled again from the advance; its payment is deleted from a row', async () => {
    const { page, ids } = await openShop({
      stock: 'small',
      async fill(company, shop) {
        const { db, hlc, deviceId, orgId, companyId } = company;
        // The expense needs an account to be booked to, and the code that saving returns is passed
        // on to the bill.
        const fields = { name: 'Rent', type: 'expense', kind: 'ledger', group_code: 'G_INDIRECT_EXPENSES' };
        const expenseAccountCode = await createRepos(db, hlc, deviceId).accounts.save({ orgId, companyId, fields });
        const expense = { expenseAccountCode, partyId: shop.vikas, lines: untaxed('150') };
        await counterOf(company, shop, todayIso()).bill('expense', expense);
      },
    });
    await page.goto(`/parties/${ids.vikas}`);
    await button(page, /^Expense/).click({ button: 'right' });
    await press(sheet(page), 'Make Payment');
    await holds(page, 'Amount paid', '150.00');
    await press(page, 'Save');
    await shows(page, /^Used$/, /^Payment-out .* saved$/);

    await page.goto('/purchases/payments');
    await reads(page, 'Paid', '₹150.00');
    await press(page, /^Vikas Agencies, /);
    // The pattern leaves out names that begin with "Unlink", so the click opens the expense and
    // doesn't detach it.
    await press(page, /^(?!Unlink).*, ₹150\.00$/);
    await reads(page, 'Balance', '₹0.00');
    const expensePage = page.url();
    await page.goBack();
    await press(page, /^Unlink bill/);
    // Unlinking keeps the payment, and its whole 150 becomes an advance, which "Use Advance" then
    // puts back on the expense.
    await shows(page, '₹150.00 Not linked');
    await page.goto(expensePage);
    await press(page, 'Use Advance');
    await reads(page, 'Balance', '₹0.00');

    await page.goto(`/parties/${ids.vikas}`);
    await button(page, /^Payment-out/i).click({ button: 'right' });
    await press(sheet(page), 'Delete');
    // The sheet warns where the money goes before anything is deleted.
    await shows(sheet(page), /^The ₹150\.00 paid on .* will be put back into /);
    await press(sheet(page), 'Delete');
    // Without its payment, the expense is unpaid again.
    await shows(page, /^Payment-out .* deleted$/, 'Unpaid');
  });
});
