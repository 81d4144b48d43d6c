/*
 * Plays one trading day through the screens, against a service started for it, with two devices on
 * one account. The counter signs up, stocks the shop and sells, partly offline; once its changes
 * are sent, the office signs in and enters payments, a return, an expense and a bank deposit. The
 * counter then reads balances and reports, so its figures must include what the office entered.
 * The steps build on each other's amounts, so a changed price or quantity in one of them changes
 * the expected figures in the later ones.
 */
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { openPhone } from '@/scripts/rig/browser';
import { Machines } from '@/scripts/rig/processes';
import {
  addLine,
  allSent,
  button,
  choose,
  field,
  figure,
  fill,
  fromMore,
  inBrowser,
  press,
  rowsOn,
  saveRecord,
  sheet,
  shows,
  tap,
  toTab,
  watchDialog,
} from './steps';

const account = { Email: 'meera@example.in', Password: 'a long password' };
const machines = new Machines();

async function openShopAndStockIt(page: Page) {
  await fill(page, { Name: 'Meera Joshi', ...account });
  await tap(page, 'Create account', 'New company');
  // The GSTINs of both parties below begin with the state code 27 too, so all trade stays within
  // one state. The tax split in GSTR-1 depends on that.
  await fill(page, { Company: 'Joshi Stationers', GSTIN: '27ABCDE1234F1Z0' });
  await press(page, 'Create');

  await page.getByRole('tab', { name: 'Items' }).click();
  for (const [name, hsn, price, cost, tax] of [
    ['Pen', '9608', '20', '10', /^GST@18%/],
    ['Notebook', '4820', '50', '30', /^GST@12%/],
  ] as const) {
    await press(page, 'New product');
    await fill(page, { 'Item name': name, 'HSN / SAC code': hsn, 'Sale price': price, 'Purchase price': cost });
    // The first pattern finds the tax field whether its name ends after the label or goes on with
    // "No GST".
    await tap(page, /^Tax rate No GST|^Tax rate$/, tax, 'Save');
    await button(page, name).waitFor();
  }

  await toTab(page, 'Parties');
  for (const [name, kind, gstin] of [
    ['Vikas Agencies', 'Supplier', '27AAACR5055K1Z7'],
    ['Asha Stores', 'Customer', '27AAPFU0939F1ZV'],
  ] as const) {
    await press(page, 'New party');
    await fill(page, { 'Party name': name });
    await choose(page, kind);
    await choose(page, 'Regular');
    await fill(page, { GSTIN: gstin });
    await press(page, 'Save');
    await button(page, new RegExp(`^${name}`)).waitFor();
  }

  await fromMore(page, 'Cash & Bank');
  await press(page, 'Add Bank');
  await fill(page, { 'Account Display Name': 'Current' });
  await press(page, 'Save');
  await button(page, /^Current/).waitFor();

  // The total is 1,000 for pens and 1,500 for notebooks, + 180 tax each.
  await fromMore(page, 'Purchases');
  await tap(page, 'New purchase', 'Supplier', /^Vikas/);
  await addLine(page, /^Pen/, { Qty: '100' });
  await addLine(page, /^Notebook/, { Qty: '50' });
  await saveRecord(page);
  await shows(figure(page, 'Balance'), '₹2,860.00');
}

async function sell(page: Page) {
  await toTab(page, 'Sales');
  await press(page, 'New sale bill');
  await choose(page, 'Cash');
  await addLine(page, /^Pen/, { Qty: '50' });
  await saveRecord(page);
  // 50 pens at 20 are 1,000, and 18% tax adds 180.
  await shows(figure(page, 'Total'), '₹1,180.00');

  // Going offline before a service worker is active would leave the page without anything to serve
  // it. The empty callback returns nothing, so that evaluate doesn't try to send the registration
  // object back from the page.
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  await page.context().setOffline(true);
  await tap(page, 'Back', 'New sale bill', /^Customer/, /^Asha/);
  // 25 notebooks at 50 are 1,250, and 12% tax adds 150: the 1,400 that is printed here and settled
  // later by the other device.
  await addLine(page, /^Notebook/, { Qty: '25' });
  await saveRecord(page);
  await press(page, 'Print');
  await button(page, 'Download PDF').waitFor();
  await press(page, 'Print');
}

async function settle(page: Page) {
  await toTab(page, 'Sales');
  await tap(page, /^Asha Stores/, 'Receive Payment');
  // Waits until the form proposes the whole open amount. Typing earlier could let a late proposal
  // overwrite the 600.
  await expect.poll(() => field(page, 'Amount received').inputValue()).toBe('1400.00');
  await fill(page, { 'Amount received': '600' });
  await saveRecord(page);

  // Returns five notebooks: 250 + 30 tax.
  await tap(page, 'Back', 'Convert to Return', /^Notebook, 25 ×/);
  await fill(page, { Qty: '5' });
  await press(sheet(page), 'Close');
  await saveRecord(page);
  await press(page, 'Back');
  // 1,400 − 600 paid − 280 returned.
  await shows(figure(page, 'Balance'), '₹520.00');

  await fromMore(page, 'Purchases');
  await tap(page, /^Vikas Agencies/, 'Make Payment');
  await expect.poll(() => field(page, 'Amount paid').inputValue()).toBe('2860.00');
  await fill(page, { 'Amount paid': '1000' });
  await saveRecord(page);

  await fromMore(page, 'Purchases');
  await tap(page, 'Expenses', 'Add Expense', /^Expense Category/, 'Add Expense Category');
  await fill(page, { 'Category Name': 'Tea' });
  await press(sheet(page), 'Save');
  await press(page, 'Add item');
  await sheet(page).getByRole('textbox').fill('Milk');
  await press(page, 'Milk');
  await fill(page, { Price: '100' });
  await tap(page, 'Add', 'Save');
  await button(page, /^Tea.*₹100\.00$/).waitFor();

  await fromMore(page, 'Cash & Bank');
  await tap(page, /^Current/, 'Deposit / Withdraw', 'Cash to Bank Transfer');
  await fill(page, { Amount: '500' });
  await press(page, 'Save');
  await shows(button(page, /^Cash Deposit/), '₹500.00');
}

async function readTheBooks(page: Page) {
  // There are 180 in cash (1,180 + 600 − 1,000 − 100 − 500) and 500 in the bank.
  await toTab(page, 'Dashboard');
  await shows(page, '₹680.00');
  // The two bills are 1,180 and 1,400. The return of 280 is not taken off this figure.
  await shows(button(page, /^Sales today/), '₹2,580.00', '2 bills');
  // 2,860 for the purchase less the 1,000 paid.
  await shows(button(page, /^To pay/), '₹1,860.00');

  await toTab(page, 'Parties');
  await press(page, 'Asha Stores, ₹520.00 To receive');
  await shows(page, 'Transactions', '₹520.00', '₹1,400.00', '₹600.00', '₹280.00');

  await toTab(page, 'Items');
  await press(page, 'Notebook');
  // 50 bought − 25 sold + 5 returned = 30 pieces, valued at their purchase price of 30 without
  // tax.
  await shows(page, 'Stock value', /^30( PCS)?$/, '₹900.00');

  await fromMore(page, 'Accounting');
  for (const [search, amount] of Object.entries({
    'cash in hand': '₹180.00',
    current: '₹500.00',
    asha: '₹520.00',
    vikas: '₹1,860.00',
  })) {
    await fill(page, { 'Search accounts': search });
    await shows(page, amount);
  }
}

async function readTheReports(page: Page) {
  // Taxable sales in GSTR-1 are 1,000 for pens and 1,250 for notebooks less 250 returned. Their
  // tax, 180 + 150 − 30 = 300, appears as two halves of 150. The cost of 1,100 in the profit is 50
  // pens at 10 and 20 notebooks at 30.
  const reports = {
    // In: the cash sale of 1,180 and a payment of 600. Out: a payment of 1,000 and 100 for tea. The deposit of 500 is
    // on both sides.
    'Day book': ['₹2,280.00', '₹1,600.00', '₹680.00'],
    // Sales of 2,000, which had cost 1,100, and 100 for tea.
    'Profit & loss': ['₹2,000.00', '₹900.00', '₹800.00'],
    // Assets: 680 money, 520 to receive, 360 tax credit, 1,400 stock. Liabilities: 1,860 to pay, 300 tax.
    'Balance sheet': ['₹2,960.00', '₹2,160.00', '₹800.00'],
    'GSTR-1': ['₹2,000.00', '₹150.00'],
  };
  await fromMore(page, 'Reports');
  // A title goes into the regular expression unescaped, so one with parentheses or other special
  // characters would need escaping. It matches as a prefix, which more than one button can share,
  // hence the first.
  for (const [title, figures] of Object.entries(reports)) {
    await page
      .getByRole('button', { name: new RegExp(`^${title}`) })
      .first()
      .click();
    await shows(page, ...figures);
    await page.goBack();
  }

  await toTab(page, 'Dashboard');
  // The tabs in the background have this button, too, but there it is inert.
  await page.locator('[data-testid=assistant-open]:not([inert] *)').click();
  await page.getByTestId('assistant-input').fill('Asha Stores balance');
  await page.keyboard.press('Enter');
  await shows(sheet(page), 'To receive', '₹520.00');
}

inBrowser('a day in a shop', () => {
  afterAll(() => machines.end());

  test('two devices trade through the screens only, and every page agrees', { timeout: 420_000 }, async () => {
    const { url } = await machines.startService();
    const counter = await openPhone({ baseUrl: url, keepsApp: true });
    const printed = await watchDialog(counter);
    await counter.goto('/signup');
    await openShopAndStockIt(counter);
    await sell(counter);
    // The bill was printed while the counter was offline. The s flag lets the pattern run across
    // line breaks in the printed text.
    await expect.poll(() => printed.join()).toMatch(/Asha Stores.*Notebook.*1,400\.00/s);
    await counter.context().setOffline(false);
    // The office can only settle the offline bill after the service has received it, so this must
    // come before the second device signs in.
    await allSent(counter);

    const office = await openPhone({ baseUrl: url, width: 1366 });
    await office.goto('/');
    await fill(office, account);
    await press(office, 'Sign in');
    await shows(office, 'Sales today');
    await settle(office);
    // The counter is not reloaded after this, so the office's entries have to reach it while the
    // app is open.
    await allSent(office);

    await readTheBooks(counter);
    await readTheReports(counter);
    // Checked on both devices, because each has its own database and has entered documents of its
    // own.
    for (const page of [counter, office]) expect(await rowsOn(page, 'SELECT id FROM rejected_documents')).toEqual([]);
  });
});
