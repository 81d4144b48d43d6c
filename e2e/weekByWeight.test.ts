import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addMonths, todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { dmyDate } from '@/features/shared/values/dmyDate';
import type { OpenCompany } from '@/scripts/demo/device';
import { createShop } from '@/scripts/rig/shop';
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
} from './steps';

/**
 * The test plays a week in a shop, from the 10th to the 16th of last month. So no bill is dated in the future, whenever
 * the test runs, and a report for one month covers the whole week.
 */
const month = addMonths(todayIso(), -1).slice(0, 7);
const isoDay = (day: number) => `${month}-${`${day}`.padStart(2, '0')}`;
const on = (day: number) => dmyDate(isoDay(day));

const settings = {
  'item_fields.serial': true,
  'item_fields.batch': true,
  'item_fields.expiry_date': true,
  'godown.enabled': true,
  'txn.challan': true,
};

/** The shop's data before the week. The test itself adds turmeric, nails and two customers on the screen. */
async function beforeTheWeek({ db, hlc, deviceId, orgId, companyId, stateCode }: OpenCompany) {
  const repos = createRepos(db, hlc, deviceId);
  const owner = { orgId, companyId };
  const idOf = async (table: string, column: string, value: string) =>
    `${(await db.get(`SELECT id FROM ${table} WHERE ${column} = ?`, [value])).id}`;
  const unit = (code: string) => idOf('units', 'code', code);
  const taxed = async (rate: string) => ({
    tax_group_id: await idOf('tax_groups', 'name', `GST@${rate}%`),
    gst_rate: rate,
    cess_rate: '0',
  });
  const goods = { kind: 'goods', track_stock: 1, is_active: 1, price_inclusive: 0, purchase_price_inclusive: 0 };
  const wheat = {
    ...{ name: 'Wheat', hsn_sac: '1001', sale_price: '2000', purchase_price: '1600' },
    ...{ unit_id: await unit('BAG'), secondary_unit_id: await unit('KGS'), conversion_factor: '50' },
  };
  const cardamom = {
    ...{ name: 'Cardamom', hsn_sac: '0908', sale_price: '2600', purchase_price: '2000', ...(await taxed('5')) },
    ...{ unit_id: await unit('KGS'), secondary_unit_id: await unit('GMS'), conversion_factor: '1000', track_batch: 1 },
  };
  const scale = {
    ...{ name: 'Scale', hsn_sac: '8423', sale_price: '3400', purchase_price: '2500', ...(await taxed('18')) },
    ...{ unit_id: await unit('PCS'), track_serial: 1 },
  };
  for (const fields of [wheat, cardamom, scale]) await repos.items.save({ ...owner, fields: { ...goods, ...fields } });
  for (const [name, kind, gstin, owed] of [
    ['Bina Rao', 'customer', null, 300_00n],
    ['Vikas Agencies', 'supplier', '27AAACR5055K1Z7', 4_000_00n],
    ['Kiran Mills', 'supplier', null, 0n],
  ] as const) {
    const gst_type = gstin ? 'regular' : 'unregistered';
    const side = kind === 'customer' ? 'receivable' : 'payable';
    const fields = { name, kind, gst_type, gstin, state_code: stateCode, currency: 'INR' };
    await repos.parties.save({ ...owner, fields, opening: { side, amountMinor: owed, asOf: isoDay(1) } });
  }
  const bank = { name: 'Current', bankName: 'City Bank', accountNo: '000111222333', ifsc: 'CITY0000001' };
  await repos.banks.save({ ...owner, fields: bank, opening: { amountMinor: 20_000_00n, asOf: isoDay(1) } });
}

/** Turns on a switch, and clicks again if that failed: the row may move while the page is still loading its texts. */
function turnOn(page: Page, name: RegExp): Promise<void> {
  const control = page.getByRole('switch', { name }).filter({ visible: true }).first();
  return expect
    .poll(async () => {
      if (!(await control.isChecked())) await control.click();
      return control.isChecked();
    })
    .toBe(true);
}
const reads = async (page: Page, figures: Readonly<Record<string, string>>) => {
  for (const [name, value] of Object.entries(figures)) await shows(figure(page, name), value);
};

async function fillTheShelves(phone: Page) {
  await toTab(phone, 'Items');
  for (const { name, hsn, tax, price, cost, opening } of [
    { name: 'Turmeric', hsn: '0910', tax: /^GST@5%/, price: '250', cost: '180', opening: {} },
    {
      ...{ name: 'Nails', hsn: '7317', tax: /^GST@18%/, price: '99', cost: '70' },
      opening: { 'Opening quantity': '12.5', 'Opening stock price per unit': '70', 'Opening stock date': on(1) },
    },
  ]) {
    await press(phone, 'New product');
    await fill(phone, { 'Item name': name, 'HSN / SAC code': hsn, 'Sale price': price, 'Purchase price': cost });
    await tap(phone, /^Unit( None)?$/, /^KGS/, /^Secondary unit/, /^GMS/);
    await fill(phone, { 'Unit conversion': '1000', ...opening });
    await press(phone, '1 KGS = 1000 GMS');
    await tap(phone, /^Tax rate( No GST)?$/, tax);
    // The price of turmeric includes tax, that of nails does not.
    if (name === 'Turmeric') await turnOn(phone, /^Price includes GST/);
    await press(phone, 'Save');
    await button(phone, name).waitFor();
  }
}

async function meetTheCustomers(laptop: Page) {
  await press(laptop, /^Sale invoice/);
  await turnOn(laptop, /^Free item quantity/);
  await press(laptop, /^More transactions/);
  await turnOn(laptop, /^Estimate/);
  // Waits until the setting is saved, because going back reloads the page.
  const saved = "SELECT id FROM company_settings WHERE key = 'txn.estimate'";
  await expect.poll(() => rowsOn(laptop, saved)).toHaveLength(1);

  // Asha owes an opening balance. The shop owes one to Madhu, who is both customer and supplier.
  await toTab(laptop, 'Parties');
  for (const [name, kind, gstin, owed, side] of [
    ['Asha Stores', 'Customer', '27AAPFU0939F1ZV', '1250.50', 'To receive'],
    ['Madhu Traders', 'Both', '27AAEFM4521Q1ZX', '800', 'To pay'],
  ] as const) {
    await press(laptop, 'New party');
    await fill(laptop, { 'Party name': name });
    await choose(laptop, kind);
    await choose(laptop, 'Regular');
    await fill(laptop, { GSTIN: gstin, 'Opening balance': owed, 'As of date': on(1) });
    await choose(laptop, side);
    await press(laptop, 'Save');
    await button(laptop, new RegExp(`^${name}`)).waitFor();
  }
}

/** Opens the form for a new record, and clicks again if the button has moved meanwhile. */
const begin = (page: Page, name: string) =>
  expect
    .poll(() =>
      press(page, name)
        .then(() => page.waitForURL(/\/new$/, { timeout: 5_000 }))
        .then(
          () => true,
          () => false,
        ),
    )
    .toBe(true);

/** Shows the rows of all months, unless the list already does. */
async function askForAll(page: Page) {
  const all = button(page, 'All time');
  if ((await all.getAttribute('aria-pressed')) !== 'true') await all.click();
}

async function newPurchase(page: Page, day: number, supplier: RegExp) {
  await fromMore(page, 'Purchases');
  await begin(page, 'New purchase');
  await tap(page, 'Supplier', supplier);
  await fill(page, { 'Bill date': on(day) });
}

async function newSale(page: Page, day: number, customer: RegExp | null) {
  await toTab(page, 'Sales');
  await begin(page, 'New sale bill');
  if (customer) await tap(page, /^Customer/, customer);
  else await choose(page, 'Cash');
  await fill(page, { 'Invoice date': on(day) });
}

/** These match an item in the search results, but not the card of a line that already has the item. */
const wheat = /^Wheat ?1001/;
const turmeric = /^Turmeric ?0910/;
const nails = /^Nails ?7317/;
const scale = /^Scale ?8423/;

/** Adds an item in its second unit. */
async function addWeight(page: Page, item: RegExp, unit: RegExp, fields: Readonly<Record<string, string>>) {
  await tap(page, 'Add item', item, /^Unit/, unit);
  await fill(page, fields);
  await press(page, 'Add');
}

async function addScale(page: Page, number: string) {
  await tap(page, 'Add item', scale);
  await fill(sheet(page), { 'Enter or scan Serial No.': number });
  await page.keyboard.press('Enter');
  await press(sheet(page), 'Save');
}

async function paste(page: Page, text: string) {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.evaluate((copied) => navigator.clipboard.writeText(copied), text);
  await page.keyboard.press('Control+V');
}

async function buy(laptop: Page) {
  // 4 bags at 1,600, 10 kg at 180 and 3 scales at 2,500, + 1,440 tax.
  await newPurchase(laptop, 10, /^Vikas/);
  await addLine(laptop, wheat, { Qty: '4' });
  await addLine(laptop, turmeric, { Qty: '10' });
  await tap(laptop, 'Add item', scale);
  await field(sheet(laptop), 'Enter or scan Serial No.').click();
  // Pastes three serial numbers at once, as if copied from the supplier's list.
  await paste(laptop, 'SC-01\nSC-02\nSC-03\n');
  await press(sheet(laptop), 'Save');
  await saveRecord(laptop);
  await reads(laptop, { Total: '₹17,140.00' });

  // 1.5 kg at 2,000 and 0.5 kg of an expired batch at 1,900: 3,950 + 197.50 tax.
  await newPurchase(laptop, 10, /^Kiran/);
  await tap(laptop, 'Add item', /^Cardamom/);
  await fill(sheet(laptop), { 'Batch No.': 'NEW', 'Exp. Date': '12/40', 'Qty NEW': '1.5' });
  await press(sheet(laptop), 'Add Batch');
  await fill(sheet(laptop), { 'Batch No.': 'OLD', 'Exp. Date': '01/25', 'Qty OLD': '0.5' });
  await shows(sheet(laptop), '2 KGS');
  await tap(laptop, 'Save · 2', /^Cardamom, 0\.5 ×/);
  await fill(laptop, { 'Purchase price': '1900' });
  await tap(laptop, 'Close', 'Save', 'Yes, save');
  await reads(laptop, { Total: '₹4,148.00' });
}

async function sellByTheGram(phone: Page) {
  // 350 g at 250 per kg are 87.50, 125 g from a bag 5.00, and 250 g of nails at 95 per kg 23.75. The nails' 18% tax is
  // added.
  await newSale(phone, 11, null);
  await addWeight(phone, turmeric, /^GMS/, { Qty: '350' });
  await addWeight(phone, wheat, /^KGS/, { Qty: '0.125' });
  await tap(phone, 'Add item', nails);
  await fill(phone, { Price: '95' });
  await tap(phone, /^Unit/, /^GMS/);
  await fill(phone, { Qty: '250' });
  await press(phone, 'Add');
  await saveRecord(phone);
  await reads(phone, { Total: '₹121.00' });
  await shows(phone, /250 GMS × ₹0\.095/);
}

async function sellToAsha(phone: Page) {
  // Scale 4,012, nails 321.26 with 50 g free, turmeric 300.
  await newSale(phone, 11, /^Asha/);
  await addScale(phone, 'SC-01');
  await addLine(phone, nails, { Qty: '2.75', 'Free (KGS)': '0.05' });
  await addLine(phone, turmeric, { Qty: '1.2' });
  await saveRecord(phone);
  await reads(phone, { Total: '₹4,633.00' });
}

/** The phone sells for a day without a network, and the laptop with one. Both sell the scale SC-01. */
async function sellApart(phone: Page, laptop: Page) {
  await phone.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  // Discards the phone's error reports from here on: it will be offline, and the service would print the resulting
  // errors in the output of the tests.
  await phone.route('**/client-errors', (route) => route.fulfill({ status: 204 }));
  await phone.context().setOffline(true);
  await sellByTheGram(phone);
  const sold = sellToAsha(phone);
  await newSale(laptop, 11, /^Madhu/);
  await addScale(laptop, 'SC-01');
  await saveRecord(laptop);
  await reads(laptop, { Total: '₹4,012.00' });
  await Promise.all([sold, allSent(laptop)]);
  await phone.context().setOffline(false);
  await allSent(phone);

  await toTab(phone, 'Dashboard');
  await press(phone, 'Sync rejections');
  await shows(phone, 'Scale SC-01', /^Both entries are saved/);
  await press(phone, 'Dismiss');
  // Madhu gets SC-02 instead, for 3,300 + tax.
  await tap(laptop, 'Edit', /^Scale, 1 ×/, 'Serial No. (1)');
  await shows(sheet(laptop), /^Already sold on .* — sell anyway\?$/);
  await press(sheet(laptop), 'Remove SC-01');
  await sheet(laptop).getByRole('checkbox', { name: 'SC-02' }).click();
  await press(sheet(laptop), 'Save');
  await fill(laptop, { Price: '3300' });
  await press(sheet(laptop), 'Close');
  await saveRecord(laptop);
  await reads(laptop, { Total: '₹3,894.00' });
}

async function openBill(page: Page, bill: RegExp) {
  await toTab(page, 'Sales');
  await press(page, bill);
}

/** Removes a line from the return in the editor. */
const leaveOut = async (page: Page, line: RegExp) => {
  await press(page, line);
  await press(sheet(page), 'Remove item');
};

/** Asha returns the scale that she bought. */
async function aScaleComesBack(phone: Page) {
  await toTab(phone, 'Sales');
  await askForAll(phone);
  await openBill(phone, /^Asha Stores.*4,633/);
  await press(phone, 'Convert to Return');
  for (const line of [/^Nails, /, /^Turmeric, /]) await leaveOut(phone, line);
  await fill(phone, { Date: on(12) });
  await saveRecord(phone);
  await reads(phone, { Total: '₹4,012.00' });
}

/**
 * The laptop sells the scale that was returned on the phone. It also enters a return of 400 g of turmeric from Asha's
 * bill.
 */
async function sellItAgain(laptop: Page) {
  await newSale(laptop, 12, /^Bina/);
  await tap(laptop, 'Add item', scale);
  await sheet(laptop).getByRole('checkbox', { name: 'SC-01' }).click();
  await press(sheet(laptop), 'Save');
  await fill(laptop, { Amount: '2000' });
  await saveRecord(laptop);
  await reads(laptop, { Balance: '₹2,012.00' });

  await toTab(laptop, 'Sales');
  await askForAll(laptop);
  await openBill(laptop, /^Asha Stores.*4,633/);
  await press(laptop, 'Convert to Return');
  await leaveOut(laptop, /^Nails, /);
  await tap(laptop, /^Turmeric, /, /^Unit/, /^GMS/);
  await fill(laptop, { Qty: '400' });
  await press(sheet(laptop), 'Close');
  await fill(laptop, { Date: on(13) });
  await saveRecord(laptop);
  await reads(laptop, { Total: '₹100.00' });
}

async function countAndMove(phone: Page) {
  // Returns the expired cardamom: 950 + 47.50 tax.
  await fromMore(phone, 'Purchases');
  await askForAll(phone);
  await tap(phone, /^Kiran/, 'Convert to Return');
  await leaveOut(phone, /^Cardamom, 1\.5/);
  await fill(phone, { Date: on(13) });
  await tap(phone, 'Save', 'Yes, save');
  await reads(phone, { Total: '₹998.00' });

  await toTab(phone, 'Items');
  await tap(phone, 'Nails', 'Adjust stock');
  await choose(phone, 'Reduce stock');
  await choose(phone, 'GMS');
  await fill(phone, { 'Quantity to reduce': '50', Date: on(12) });
  await press(phone, 'Save (−50 GMS)');
  await shows(phone, '9.4 KGS');

  await toTab(phone, 'Items');
  await tap(phone, 'Manage Godowns', 'Add Godown');
  await fill(sheet(phone), { 'Godown Name': 'Back Store', 'Phone Number': '9876543210' });
  await press(sheet(phone), 'Save');
  await press(phone, 'Transfer Stock');
  await fill(phone, { 'Transfer Date': on(12) });
  await press(phone, 'To Godown');
  await press(sheet(phone), 'Back Store');
  await press(phone, 'Item');
  await press(sheet(phone), /^Wheat/);
  await fill(phone, { Quantity: '1' });
  await tap(phone, 'Add Item', 'Save');
  await shows(phone, 'Stock transferred');
}

async function anEstimateIsBilled(laptop: Page) {
  await toTab(laptop, 'Sales');
  await tap(laptop, 'Estimate/ Quotation', 'Add Estimate', /^Customer/, /^Bina/);
  await fill(laptop, { Date: on(13) });
  await addWeight(laptop, wheat, /^KGS/, { Qty: '12.5' });
  await saveRecord(laptop);
  await press(laptop, 'Convert to Sale');
  await fill(laptop, { 'Invoice date': on(14) });
  await saveRecord(laptop);
  await reads(laptop, { Balance: '₹500.00' });
}

/** Bills a delivery challan: 2 bags of wheat and 1,500 g of nails, minus what was returned. */
async function aChallanIsBilled(phone: Page) {
  await toTab(phone, 'Sales');
  await tap(phone, 'Delivery Challan', 'Add Delivery Challan', /^Customer/, /^Madhu/);
  await fill(phone, { Date: on(14) });
  await addLine(phone, wheat, { Qty: '2' });
  await addWeight(phone, nails, /^GMS/, { Qty: '1500' });
  await saveRecord(phone);
  await press(phone, 'Convert to Sale');
  await fill(phone, { 'Returned quantity: Wheat': '0.5', 'Returned quantity: Nails': '500' });
  await press(phone, 'Done');
  await fill(phone, { 'Invoice date': on(14) });
  await saveRecord(phone);
  // 3,000 + 99 + 17.82 tax.
  await reads(phone, { Total: '₹3,117.00' });
}

const payments = {
  in: { list: 'Payments-in', add: 'New payment-in', party: /^Received from/, amount: 'Amount received' },
  out: { list: 'Payments-out', add: 'New payment-out', party: /^Paid to/, amount: 'Amount paid' },
} as const;

async function newPayment(page: Page, way: 'in' | 'out', party: RegExp, rupees: string) {
  const labels = payments[way];
  if (way === 'in') await toTab(page, 'Sales');
  else await fromMore(page, 'Purchases');
  await press(page, labels.list);
  await begin(page, labels.add);
  await press(page, labels.party);
  await press(sheet(page), party);
  await fill(page, { Date: on(15), [labels.amount]: rupees });
}

/** Asha's cheque and a discount pay her opening balance and her bill, until the cheque bounces. */
async function aChequeBounces(laptop: Page) {
  await newPayment(laptop, 'in', /^Asha/, '1700');
  await shows(laptop, 'Still to receive: ₹1,771.50 · Unpaid bills: ₹521.00 · Unpaid opening balance: ₹1,250.50');
  await fill(laptop, { 'Discount allowed': '71.50' });
  await choose(laptop, 'Cheque');
  await saveRecord(laptop);
  await press(laptop, 'Cancel payment-in');
  await sheet(laptop).getByRole('textbox').fill('cheque bounced');
  await press(sheet(laptop), 'Cancel payment-in');
  await shows(laptop, /— cheque bounced$/);

  // Of the 5,000 for the supplier, 4,000 pay the opening balance.
  await newPayment(laptop, 'out', /^Vikas/, '5000');
  await choose(laptop, 'Bank transfer');
  await field(laptop, /^Amount for bill/).fill('1000');
  await saveRecord(laptop);
}

async function othersSettle(phone: Page) {
  // Bina owes 2,012 and 500 on bills, and an opening balance of 300. She pays 3,000, and gets 188 back.
  await newPayment(phone, 'in', /^Bina/, '3000');
  await shows(phone, 'Still to receive: ₹2,812.00 · Unpaid bills: ₹2,512.00 · Unpaid opening balance: ₹300.00');
  await saveRecord(phone);
  await newPayment(phone, 'out', /^Bina/, '188');
  await shows(phone, /^Still to pay: ₹188\.00$/);
  await saveRecord(phone);

  // Madhu owes 7,011 on two bills, minus the 800 that the shop owes him.
  await newPayment(phone, 'in', /^Madhu/, '6211');
  await shows(phone, 'Still to receive: ₹6,211.00 · Unpaid bills: ₹7,011.00 · You owe this party: ₹800.00');
  await choose(phone, 'UPI');
  await saveRecord(phone);
}

/** Sells turmeric by mistake, and cancels or deletes the bill. */
async function aMistake(page: Page, grams: string, total: string, way: 'Cancel Bill' | 'Delete Bill') {
  await toTab(page, 'Sales');
  await press(page, 'Sale Bills');
  await newSale(page, 16, null);
  await addWeight(page, turmeric, /^GMS/, { Qty: grams });
  await saveRecord(page);
  await reads(page, { Total: total });
  await press(page, way);
  if (way === 'Cancel Bill') await sheet(page).getByRole('textbox').fill('wrong spice');
  await press(sheet(page), way === 'Cancel Bill' ? way : 'Delete');
  await shows(page, way === 'Cancel Bill' ? /— wrong spice$/ : /deleted$/);
}

/** Checks the final balances and stock, which are the same on both devices. */
async function agree(page: Page) {
  await toTab(page, 'Parties');
  for (const party of [
    'Asha Stores, ₹1,771.50 To receive',
    'Bina Rao, Settled',
    'Kiran Mills, ₹3,150.00 To pay',
    'Madhu Traders, Settled',
    'Vikas Agencies, ₹16,140.00 To pay',
  ]) {
    await button(page, party).waitFor();
  }
  await toTab(page, 'Items');
  const items = {
    Cardamom: ['1.5 KGS', '₹3,000.00'],
    Nails: ['8.4 KGS', '₹588.00', '2.75 KGS + 0.05 KGS free', '₹0.095'],
    Scale: ['1 PCS', '₹2,500.00'],
    Turmeric: ['8.85 KGS', '₹1,593.00', '350 GMS'],
    // 112.375 kg are 2.2475 bags.
    Wheat: ['2.25 BAG', '₹3,596.00', '0.125 KGS'],
  };
  for (const [name, texts] of Object.entries(items)) {
    await toTab(page, 'Items');
    await press(page, name);
    await shows(page, ...texts);
  }
}

const reports = {
  // Six bills for 16,277, minus two returns.
  'Sale report': { Total: '₹12,165.00', Balance: '₹1,321.00' },
  'Purchase report': { Total: '₹20,290.00', Paid: '₹1,000.00' },
  'Bill-wise profit': {
    'Total sale amount': '₹10,873.80',
    'Cost of goods sold': '₹8,294.50',
    'Profit or loss': '₹2,579.30',
  },
  // The net profit is 3.50 less for 50 g of missing nails, and 0.40 more from rounding.
  'Profit & loss': { 'Net sales': '₹10,873.80', 'Net profit': '₹2,576.20' },
  'GSTR-1': { 'Total Value': '₹12,165.00', 'Taxable Value': '₹10,873.80', CGST: '₹645.40', SGST: '₹645.40' },
};

inBrowser('a week by weight', () => {
  test('two devices agree on kilos, grams, bags, serial numbers and opening balances', {
    timeout: 420_000,
  }, async () => {
    const shop = await createShop({ settings, fill: beforeTheWeek });
    const laptop = await shop.visit({ width: 1366, path: '/settings' });
    const phone = await shop.visit({ width: 390, keepsApp: true });
    const inStep = () => Promise.all([phone, laptop].map(allSent));
    await Promise.all([fillTheShelves(phone), meetTheCustomers(laptop)]);
    await inStep();
    await buy(laptop);
    await inStep();
    await sellApart(phone, laptop);
    await aScaleComesBack(phone);
    await inStep();
    await Promise.all([countAndMove(phone), sellItAgain(laptop)]);
    await Promise.all([aChallanIsBilled(phone), anEstimateIsBilled(laptop)]);
    await inStep();
    await Promise.all([othersSettle(phone), aChequeBounces(laptop)]);
    // 125 g cost 31.25 and 50 g cost 12.50, including tax.
    await Promise.all([
      aMistake(phone, '125', '₹31.00', 'Cancel Bill'),
      aMistake(laptop, '50', '₹13.00', 'Delete Bill'),
    ]);
    await inStep();
    await Promise.all([agree(phone), agree(laptop)]);
    await fromMore(laptop, 'Reports');
    for (const [title, figures] of Object.entries(reports)) {
      await tap(laptop, title, 'Previous');
      await reads(laptop, figures);
      await laptop.goBack();
    }
  });
});
