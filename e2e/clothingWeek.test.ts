import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addMonths, todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { dmyDate } from '@/features/shared/values/dmyDate';
import type { OpenCompany } from '@/scripts/demo/device';
import { createShop } from '@/scripts/rig/shop';
import { printOut } from './printing/paper';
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
  saveRecord,
  scan,
  sheet,
  shows,
  tap,
  toTab,
  watchDialog,
} from './steps';

/** The bills are in the first week of last month, which is over whenever the test runs. */
const month = addMonths(todayIso(), -1).slice(0, 7);
const on = (day: number) => dmyDate(`${month}-0${day}`);

const settings = {
  'item_fields.mrp': true,
  'item.wholesale_price': true,
  'item.party_wise_rate': true,
  'sale.cash_by_default': true,
  'sale.txn_discount': true,
  'txn.orders': true,
};

const forMany = (price: string, withTax: number, from: string) => ({
  wholesale_price: price,
  wholesale_price_inclusive: withTax,
  wholesale_min_qty: from,
});

/**
 * Code, HSN, GST rate, MRP, sale price and purchase price of one piece, followed by other fields of the item. The sale
 * price includes tax, except for the jacket.
 */
const goods = {
  Shirt: ['8901000000017', '6205', '5', '1299', '1050', '600', forMany('800', 0, '6')],
  Kurta: ['8901000000024', '6211', '5', '999', '799', '400', { sale_discount: '10', sale_discount_type: 'percent' }],
  Jacket: ['8901000000031', '6201', '18', '3999', '3000', '2000', { price_inclusive: 0 }],
  Socks: ['8901000000048', '6115', '5', '120', '99', '40', forMany('75', 1, '12')],
} as const;
type Article = keyof typeof goods;

const people = {
  'Surat Textiles': { kind: 'supplier', gst_type: 'regular', gstin: '24AAACR5055K1ZD', state_code: '24' },
  'Ravi Stores': { kind: 'customer', gst_type: 'regular', gstin: '27AAPFU0939F1ZV', state_code: '27' },
  'Bina Rao': { kind: 'customer', gst_type: 'unregistered', state_code: '27' },
  'Kiran Desai': { kind: 'customer', gst_type: 'unregistered', state_code: '27' },
  'Lakshmi Nair': { kind: 'customer', gst_type: 'unregistered', state_code: '29' },
};

async function openingDay({ db, hlc, deviceId, orgId, companyId }: OpenCompany) {
  const repos = createRepos(db, hlc, deviceId);
  const owner = { orgId, companyId };
  const idOf = async (from: string, value: string) => `${(await db.get(`SELECT id FROM ${from} = ?`, [value])).id}`;
  const unit_id = await idOf('units WHERE code', 'PCS');
  const sold = {
    kind: 'goods',
    unit_id,
    track_stock: 1,
    is_active: 1,
    price_inclusive: 1,
    purchase_price_inclusive: 0,
  };
  for (const [name, [sku, hsn_sac, gst_rate, mrp, sale_price, purchase_price, own]] of Object.entries(goods)) {
    const tax = {
      hsn_sac,
      gst_rate,
      cess_rate: '0',
      tax_group_id: await idOf('tax_groups WHERE name', `GST@${gst_rate}%`),
    };
    await repos.items.save({
      ...owner,
      fields: { ...sold, ...tax, name, sku, mrp, sale_price, purchase_price, ...own },
    });
  }
  for (const [name, person] of Object.entries(people)) {
    await repos.parties.save({ ...owner, fields: { ...person, name, currency: 'INR' } });
  }
  const bank = { name: 'Current', accountNo: '000111222333', upiId: 'shop@city', printUpiQr: true };
  await repos.banks.save({
    ...{ ...owner, fields: bank, opening: { amountMinor: 50_000_00n, asOf: `${month}-01` } },
    printFirms: { upi_qr: [await idOf('firms WHERE is_default', '1')], details: [] },
  });
}

const scanned = (page: Page, ...articles: Article[]) => scan(page, ...articles.map((name) => goods[name][0]));
const comesTo = (page: Page, amount: string) => shows(page, new RegExp(`^₹${amount}$`));

async function reads(page: Page, figures: Readonly<Record<string, string>>) {
  for (const [name, amount] of Object.entries(figures)) await shows(figure(page, name), amount);
}

/** Opens a list, and chooses "All time": at first the list shows only this month, which has no documents here. */
async function openList(page: Page, list: string) {
  await press(page, list);
  await button(page, /^(This month|All time)$/).waitFor();
  if (await button(page, 'This month').isVisible()) await press(page, 'All time');
}

async function openSale(page: Page, sale: RegExp) {
  await toTab(page, 'Sales');
  await openList(page, 'Sale Bills');
  await press(page, sale);
}

interface Bill {
  readonly day: number;
  readonly to?: RegExp;
  /** Makes a customer's bill a cash bill instead of a credit bill. */
  readonly cash?: boolean;
  /** The fields to fill in for each article. With none, one piece is sold. */
  readonly lines: Partial<Record<Article, Readonly<Record<string, string>>>>;
  /** Fields for a discount on the whole bill. */
  readonly off?: Readonly<Record<string, string>>;
  /** Amount received by UPI with the bill. */
  readonly paid?: string;
  readonly comesTo: string;
}

/** Saves a sale bill, and leaves its page open. */
async function sell(page: Page, bill: Bill) {
  await toTab(page, 'Sales');
  await openList(page, 'Sale Bills');
  await press(page, 'New sale bill');
  if (bill.to) await tap(page, /^Customer/, bill.to);
  await choose(page, bill.cash || !bill.to ? 'Cash' : 'Credit');
  for (const [article, typed] of Object.entries(bill.lines)) await addLine(page, new RegExp(`^${article}`), typed);
  if (bill.off) {
    await press(page, 'More fields');
    await fill(page, bill.off);
  }
  if (bill.paid) {
    await tap(page, /^Payment mode/, 'UPI');
    await fill(page, { Amount: bill.paid });
  }
  await fill(page, { 'Invoice date': on(bill.day) });
  await comesTo(page, bill.comesTo);
  await saveRecord(page);
}

/**
 * Starts the return of the bill whose page is open. The lines that match `keeps` are removed from the return, since the
 * customer keeps these goods.
 */
async function beginReturn(page: Page, day: number, ...keeps: RegExp[]) {
  await press(page, 'Convert to Return');
  for (const line of keeps) {
    await press(page, line);
    await press(sheet(page), 'Remove item');
  }
  await fill(page, { Date: on(day) });
}

async function changeLine(page: Page, line: RegExp, typed: Readonly<Record<string, string>>) {
  await press(page, line);
  await fill(sheet(page), typed);
  await press(sheet(page), 'Close');
}

/**
 * On the 1st: a purchase for 63,500, which is 58,300 for the goods + 5,450 tax − 250 discount. One piece then costs 570
 * (shirt), 400 (kurta), 1,950 (jacket) or 40 (socks).
 */
async function fillTheShelves(phone: Page) {
  await fromMore(phone, 'Purchases');
  await tap(phone, 'New purchase', 'Supplier', /^Surat/);
  await choose(phone, 'Credit');
  await addLine(phone, /^Shirt/, { Qty: '40', 'Discount %': '5' });
  await addLine(phone, /^Kurta/, { Qty: '30' });
  await addLine(phone, /^Jacket/, { Qty: '10', Discount: '500' });
  await addLine(phone, /^Socks/, { Qty: '100' });
  await press(phone, 'More fields');
  await tap(phone, /^Payment mode/, 'Bank transfer');
  await fill(phone, { 'Bill discount': '250', Amount: '20000', 'Bill date': on(1) });
  await saveRecord(phone);
  await reads(phone, { Total: '₹63,500.00', Paid: '₹20,000.00', Balance: '₹43,500.00' });
}

/** On the 2nd: one bill after another for a queue of customers. */
async function billTheQueue(laptop: Page) {
  const queue: readonly { scanned: Article[]; line?: Record<string, string>; off?: string; pays: string }[] = [
    { scanned: ['Shirt', 'Shirt', 'Shirt'], pays: '3,150.00' },
    // 719.10 for the kurta + 198 for the socks, rounded off.
    { scanned: ['Kurta', 'Socks', 'Socks'], pays: '917.00' },
    { scanned: ['Jacket'], line: { 'Discount %': '10' }, pays: '3,186.00' },
    { scanned: ['Shirt', 'Shirt'], off: '100', pays: '2,000.00' },
  ];
  await toTab(laptop, 'Sales');
  await press(laptop, 'New sale bill');
  await button(laptop, 'Add item').waitFor();
  for (const customer of queue) {
    await scanned(laptop, ...customer.scanned);
    if (customer.line) await changeLine(laptop, /^Jacket, 1 ×/, customer.line);
    if (customer.off) {
      await press(laptop, 'More fields');
      await fill(laptop, { 'Bill discount': customer.off });
    }
    await comesTo(laptop, customer.pays);
    await fill(laptop, { 'Invoice date': on(2) });
    await press(laptop, 'Save & new');
  }
  await comesTo(laptop, '0.00');
  await press(laptop, 'Back');
}

/** On the 3rd: bills on credit for a dealer, and for a customer in another state. */
async function sellOnCredit(laptop: Page) {
  // Shirts 9,600 + 480 tax, socks 1,800 including tax.
  const toRavi = { Shirt: { Qty: '12' }, Socks: { Qty: '24' } };
  await sell(laptop, { day: 3, to: /^Ravi/, lines: toRavi, paid: '5000', comesTo: '11,880.00' });
  await reads(laptop, { Received: '₹5,000.00', Balance: '₹6,880.00' });
  // Jacket 3,540 − 177, of which 513 are tax, and kurta 719.10.
  const toLakshmi = { Jacket: { Discount: '177' }, Kurta: {} };
  await sell(laptop, { day: 3, to: /^Lakshmi/, lines: toLakshmi, comesTo: '4,082.00' });
  await shows(laptop, 'Incl. IGST ₹547.24');
}

/** On the 4th: bills of the offline phone. Socks cost 75 each if a customer buys twelve. */
async function sellOffline(phone: Page) {
  await sell(phone, { day: 4, to: /^Bina/, cash: true, lines: { Shirt: {}, Jacket: {} }, comesTo: '4,590.00' });
  await sell(phone, { day: 4, lines: { Socks: { Qty: '12' } }, comesTo: '900.00' });
}

/**
 * Enters three documents: a return of one of three shirts, an order, and a bill with a special price for the dealer.
 */
async function returnAndOrder(laptop: Page) {
  await openSale(laptop, /₹3,150\.00/);
  await beginReturn(laptop, 4, /^Shirt, 3 ×/);
  await scanned(laptop, 'Shirt');
  await comesTo(laptop, '1,050.00');
  await saveRecord(laptop);

  await toTab(laptop, 'Sales');
  await tap(laptop, 'Sale Order', 'Add Sale Order', /^Customer/, /^Kiran/);
  await addLine(laptop, /^Kurta/, { Qty: '10' });
  await fill(laptop, { 'Order date': on(5), Amount: '2000' });
  await saveRecord(laptop);
  await reads(laptop, { Total: '₹7,191.00', Advance: '₹2,000.00' });

  // 8,190 including 390 tax, minus 10%.
  const lines = { Shirt: { Qty: '10', Price: '819' } };
  await sell(laptop, { day: 5, to: /^Ravi/, lines, off: { 'Bill discount in percent': '10' }, comesTo: '7,371.00' });
}

/** On the 5th: Bina exchanges goods. She returns a shirt for something dearer, then a jacket for something cheaper. */
async function exchange(phone: Page) {
  await openSale(phone, /^Bina Rao.*4,590/);
  await beginReturn(phone, 5, /^Jacket, 1 ×/);
  await saveRecord(phone);
  await reads(phone, { Total: '₹1,050.00', 'Adjusted in party balance': '₹1,050.00' });
  await sell(phone, { day: 5, to: /^Bina/, lines: { Kurta: { Qty: '2' } }, comesTo: '1,438.00' });
  await tap(phone, 'Use Advance', 'Receive Payment');
  await expect.poll(() => field(phone, 'Amount received').inputValue()).toBe('388.00');
  await fill(phone, { Date: on(5) });
  await saveRecord(phone);

  // The returned jacket is worth 3,540: 1,050 pay for a shirt, and 2,490 are refunded.
  await openSale(phone, /^Bina Rao.*4,590/);
  await beginReturn(phone, 5);
  await fill(phone, { Amount: '2490' });
  await saveRecord(phone);
  await reads(phone, { Total: '₹3,540.00', Paid: '₹2,490.00', 'Adjusted in party balance': '₹1,050.00' });
  await sell(phone, { day: 5, to: /^Bina/, lines: { Shirt: {} }, comesTo: '1,050.00' });
  await press(phone, 'Use Advance');
  await reads(phone, { Balance: '₹0.00' });
}

/**
 * On the 6th and 7th: the order is billed, the dealer returns shirts and buys others at his own price, and a mistaken
 * bill is cancelled.
 */
async function deliverAndCancel(laptop: Page) {
  await toTab(laptop, 'Sales');
  await openList(laptop, 'Sale Order');
  await press(laptop, 'Convert to Sale');
  await fill(laptop, { 'Invoice date': on(6) });
  await saveRecord(laptop);
  await reads(laptop, { Total: '₹7,191.00', Received: '₹2,000.00', Balance: '₹5,191.00' });
  await press(laptop, 'Print');
  await button(laptop, 'Download PDF').waitFor();
  await press(laptop, 'Print');

  // 3 shirts: 2,340 + 117 tax, minus 10%.
  await openSale(laptop, /^Ravi Stores.*7,371/);
  await beginReturn(laptop, 6);
  await changeLine(laptop, /^Shirt, 10 ×/, { Qty: '3' });
  await comesTo(laptop, '2,211.00');
  await saveRecord(laptop);
  await sell(laptop, { day: 7, to: /^Ravi/, lines: { Shirt: { Qty: '2' } }, comesTo: '1,638.00' });

  await sell(laptop, { day: 7, lines: { Jacket: {} }, comesTo: '3,540.00' });
  await press(laptop, 'Cancel Bill');
  await sheet(laptop).getByRole('textbox').fill('wrong size');
  await press(sheet(laptop), 'Cancel Bill');
  await shows(laptop, /— wrong size$/);
}

async function payAndSendBack(phone: Page) {
  await toTab(phone, 'Sales');
  await tap(phone, 'Payments-in', 'New payment-in', /^Received from/, /^Ravi/);
  await fill(phone, { 'Amount received': '6000', Date: on(6) });
  await choose(phone, 'Bank transfer');
  await saveRecord(phone);

  // 2 kurtas: 800 + 40 tax − 3.29, their part of the bill's discount of 250.
  await fromMore(phone, 'Purchases');
  await openList(phone, 'Purchase Bills');
  await press(phone, /^Surat Textiles/);
  await beginReturn(phone, 7, /^Shirt, 40 ×/, /^Jacket, 10 ×/, /^Socks, 100 ×/);
  await changeLine(phone, /^Kurta, 30 ×/, { Qty: '2' });
  await comesTo(phone, '837.00');
  await saveRecord(phone);

  await fromMore(phone, 'Purchases');
  await tap(phone, 'Expenses', 'Add Expense', /^Expense Category/, 'Add Expense Category');
  await fill(phone, { 'Category Name': 'Tea' });
  await press(sheet(phone), 'Save');
  await press(phone, 'Add item');
  await sheet(phone).getByRole('textbox').fill('Milk');
  await press(phone, 'Milk');
  await fill(phone, { Price: '120' });
  await press(phone, 'Add');
  await fill(phone, { Date: on(7) });
  await press(phone, 'Save');
  await button(phone, /^Tea.*₹120\.00$/).waitFor();
}

async function balancesAre(page: Page, rows: readonly string[]) {
  await toTab(page, 'Parties');
  for (const row of rows) await button(page, row).waitFor();
}

const afterFiveDays = ['Lakshmi Nair, ₹4,082.00 To receive', 'Ravi Stores, ₹14,251.00 To receive'];

const atTheEnd = [
  'Bina Rao, Settled',
  'Kiran Desai, ₹5,191.00 To receive',
  'Lakshmi Nair, ₹4,082.00 To receive',
  'Ravi Stores, ₹7,678.00 To receive',
  'Surat Textiles, ₹42,663.00 To pay',
];

async function countTheShelves(phone: Page) {
  for (const [article, quantity, value] of [
    ['Shirt', '14 PCS', '₹7,980.00'],
    ['Kurta', '14 PCS', '₹5,600.00'],
    ['Jacket', '8 PCS', '₹15,600.00'],
    ['Socks', '62 PCS', '₹2,480.00'],
  ] as const) {
    await toTab(phone, 'Items');
    await press(phone, article);
    await shows(phone, quantity, value);
  }
}

const ofTheWeek = {
  // Bills for 49,393 − returns for 7,851.
  'Sale report': { Total: '₹41,542.00', Received: '₹24,591.00', Balance: '₹16,951.00' },
  'Bill-wise profit': {
    'Total sale amount': '₹38,844.70',
    'Cost of goods sold': '₹25,840.00',
    'Profit or loss': '₹13,004.70',
  },
  // The gross profit includes 246.71 of the supplier's discount. The net profit is 120 less for tea, and 0.19 more from
  // rounding.
  'Profit & loss': { 'Net sales': '₹38,844.70', 'Gross profit': '₹13,251.41', 'Net profit': '₹13,131.60' },
  'Cash flow': { 'Closing cash': '₹13,471.00' },
  'Bank statement': { Balance: '₹41,000.00' },
  // A discount on the whole bill does not reduce the taxable value.
  'GSTR-1': {
    'Total Value': '₹41,542.00',
    'Taxable Value': '₹39,518.00',
    IGST: '₹547.24',
    CGST: '₹1,075.08',
    SGST: '₹1,075.08',
  },
};

async function readTheReports(page: Page) {
  await fromMore(page, 'Reports');
  for (const [title, figures] of Object.entries(ofTheWeek)) {
    await tap(page, title, 'Previous');
    await reads(page, figures);
    await page.goBack();
  }
}

inBrowser('a week in a clothing shop', () => {
  test('two devices, one of them offline for a day, sell, exchange and return goods, and every amount is right', {
    timeout: 600_000,
  }, async () => {
    const shop = await createShop({ settings, fill: openingDay });
    const [phone, laptop] = await Promise.all([
      shop.visit({ width: 390, keepsApp: true }),
      shop.visit({ width: 1366 }),
    ]);
    const printed = await watchDialog(laptop);
    const inStep = () => Promise.all([phone, laptop].map(allSent));

    await Promise.all([fillTheShelves(phone), billTheQueue(laptop).then(() => sellOnCredit(laptop))]);
    await inStep();
    await phone.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    // Discards the phone's error reports from here on: it will be offline, and the service would print the resulting
    // errors in the output of the tests.
    await phone.route('**/client-errors', (route) => route.fulfill({ status: 204 }));
    await phone.context().setOffline(true);
    await Promise.all([sellOffline(phone), returnAndOrder(laptop)]);
    await phone.context().setOffline(false);
    await inStep();
    await Promise.all([phone, laptop].map((page) => balancesAre(page, afterFiveDays)));
    await Promise.all([exchange(phone).then(() => payAndSendBack(phone)), deliverAndCancel(laptop)]);
    await inStep();

    for (const page of [phone, laptop]) {
      await balancesAre(page, atTheEnd);
      // 13,471 in cash and 41,000 in the bank.
      await toTab(page, 'Dashboard');
      await shows(page, '₹54,471.00', '₹42,663.00');
    }
    await Promise.all([countTheShelves(phone), readTheReports(laptop)]);
    const paper = await printOut(await laptop.context().newPage(), printed[0] ?? '');
    expect(paper.texts.join(' ')).toMatch(/Kiran Desai.*Kurta.*7,191\.00.*Balance ₹5,191\.00/);
    expect(new URL((await paper.codes())[0] ?? '').searchParams.get('am')).toBe('5191.00');
  });
});
