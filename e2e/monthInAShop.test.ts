import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addDays, addMonths, todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { dmyDate } from '@/features/shared/values/dmyDate';
import type { OpenCompany } from '@/scripts/demo/device';
import { booksOn } from '@/scripts/rig/browser';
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
  sheet,
  shows,
  tap,
  toTab,
  watchDialog,
} from './steps';

/** All bills are in last month, which can be locked and filed whenever the test runs. */
const month = addMonths(todayIso(), -1).slice(0, 7);
const thisMonth = `${todayIso().slice(0, 7)}-01`;
const isoDay = (day: number) => `${month}-${`${day}`.padStart(2, '0')}`;
const on = (day: number) => dmyDate(isoDay(day));

const settings = {
  'sale.free_qty': true,
  'loyalty.enabled': true,
  // The free quantities are printed in a column of their own.
  'print.item_columns': JSON.stringify(
    ['sl', 'name', 'hsn', 'qty', 'free_qty', 'unit', 'price', 'tax_amount', 'amount'].map((key) => ({ key })),
  ),
};

/** The shop's data before the month begins: items without stock, parties, and 10,000 in the bank. */
async function openingDay({ db, hlc, deviceId, orgId, companyId, stateCode }: OpenCompany) {
  const repos = createRepos(db, hlc, deviceId);
  const owner = { orgId, companyId };
  const idOf = async (table: string, column: string, value: string) =>
    `${(await db.get(`SELECT id FROM ${table} WHERE ${column} = ?`, [value])).id}`;
  const pieces = await idOf('units', 'code', 'PCS');
  const taxed = async (rate: string) => ({
    tax_group_id: await idOf('tax_groups', 'name', `GST@${rate}%`),
    gst_rate: rate,
    cess_rate: '0',
  });
  const goods = { kind: 'goods', track_stock: 1, is_active: 1, purchase_price_inclusive: 0 };
  const biscuits = {
    ...goods,
    ...(await taxed('18')),
    name: 'Biscuits',
    hsn_sac: '1905',
    unit_id: await idOf('units', 'code', 'BOX'),
    secondary_unit_id: pieces,
    conversion_factor: '12',
    sale_price: '600',
    price_inclusive: 0,
    purchase_price: '450',
  };
  const honey = {
    ...goods,
    ...(await taxed('5')),
    name: 'Honey',
    hsn_sac: '0409',
    unit_id: pieces,
    sale_price: '210',
    price_inclusive: 1,
    purchase_price: '150',
  };
  for (const fields of [biscuits, honey]) await repos.items.save({ ...owner, fields });
  for (const [name, kind, gst_type, gstin] of [
    ['Asha Stores', 'customer', 'regular', '27AAPFU0939F1ZV'],
    ['Bina Rao', 'customer', 'unregistered', null],
    ['Vikas Agencies', 'supplier', 'regular', '27AAACR5055K1Z7'],
    ['Madhu Farm', 'supplier', 'composition', '27AAEFM4521Q1ZX'],
  ] as const) {
    const fields = { name, kind, gst_type, gstin, state_code: stateCode, currency: 'INR' };
    await repos.parties.save({ ...owner, fields });
  }
  const bank = { name: 'Current', bankName: 'City Bank', accountNo: '000111222333', ifsc: 'CITY0000001' };
  await repos.firms.setAggregateTurnover(await idOf('firms', 'is_default', '1'), 0n);
  await repos.banks.save({ ...owner, fields: bank, opening: { amountMinor: 10_000_00n, asOf: isoDay(1) } });
}

async function newSale(page: Page, day: number, customer: RegExp | null) {
  await toTab(page, 'Sales');
  await press(page, 'New sale bill');
  if (customer) await tap(page, /^Customer/, customer);
  else await choose(page, 'Cash');
  await fill(page, { 'Invoice date': on(day) });
}

async function newPurchase(page: Page, day: number, supplier: RegExp) {
  await fromMore(page, 'Purchases');
  await tap(page, 'New purchase', 'Supplier', supplier);
  await fill(page, { 'Bill date': on(day) });
}

/** Matches the item in the search results, but not the card of a line that already has biscuits. */
const biscuits = /^Biscuits ?1905/;

async function addPieces(page: Page, fields: Readonly<Record<string, string>>) {
  await tap(page, 'Add item', biscuits, /^Unit/, /^PCS/);
  await fill(page, fields);
  await press(page, 'Add');
}

const toggle = (page: Page, name: RegExp) =>
  page.getByRole('switch', { name }).filter({ visible: true }).last().click();

async function reads(page: Page, figures: Readonly<Record<string, string>>) {
  for (const [name, value] of Object.entries(figures)) await shows(figure(page, name), value);
}

async function fillTheShelves(phone: Page, office: Page) {
  await fromMore(phone, 'Cash & Bank');
  await choose(phone, 'Cash In Hand');
  await press(phone, 'Adjust Cash');
  await fill(phone, { 'Enter Amount': '5000', 'Adjustment Date': on(1) });
  await press(phone, 'Save');

  // 10 boxes for 4,500 with 2 free ones, and 24 pieces at 37.50, + 972 tax.
  await newPurchase(office, 2, /^Vikas/);
  await addLine(office, biscuits, { Qty: '10', 'Free (BOX)': '2' });
  await addPieces(office, { Qty: '24' });
  await saveRecord(office);
  await reads(office, { Total: '₹6,372.00' });

  // A supplier in the composition scheme charges no tax.
  await newPurchase(office, 3, /^Madhu/);
  await choose(office, 'Cash');
  await addLine(office, /^Honey/, { Qty: '20' });
  await saveRecord(office);
  await reads(office, { Total: '₹3,000.00' });
}

async function sell(counter: Page) {
  // The total is 2,400 + 432 tax.
  await newSale(counter, 5, /^Asha/);
  await addLine(counter, biscuits, { Qty: '4' });
  await saveRecord(counter);
  await reads(counter, { Total: '₹2,832.00' });
  // The list first shows only the bills of this month.
  await toTab(counter, 'Sales');
  await press(counter, 'All time');

  // The total is 2,000 + 100 tax.
  await newSale(counter, 6, /^Bina/);
  await choose(counter, 'Cash');
  await addLine(counter, /^Honey/, { Qty: '10' });
  await saveRecord(counter);
  await reads(counter, { Total: '₹2,100.00' });

  // The total is 1,500 + 270 tax. Asha uses 20 of the 28.32 points from her first bill, which pay 20 rupees.
  await newSale(counter, 8, /^Asha/);
  await addPieces(counter, { Qty: '30', 'Free (PCS)': '6' });
  await toggle(counter, /^Use loyalty points/);
  await fill(counter, { Points: '20' });
  await toggle(counter, /^Received in full/);
  await saveRecord(counter);
  await reads(counter, { Total: '₹1,770.00', Received: '₹1,750.00', Balance: '₹0.00' });
}

/** Asha's cheque for the first bill is deposited and bounces, and the bank charges 118. */
async function bounceCheque(phone: Page) {
  await toTab(phone, 'Sales');
  await tap(phone, 'All time', /^Asha Stores.*2,832/, 'Receive Payment');
  await expect.poll(() => field(phone, 'Amount received').inputValue()).toBe('2832.00');
  await fill(phone, { Date: on(10) });
  await choose(phone, 'Cheque');
  await fill(phone, { Reference: '004711' });
  await saveRecord(phone);

  await fromMore(phone, 'Cash & Bank');
  await choose(phone, 'Cheques');
  await press(phone, 'Deposit');
  await fill(phone, { 'Transfer Date': on(11) });
  await press(phone, 'Save');
  await shows(phone, 'Deposited to Current');

  await choose(phone, 'Bank Accounts');
  await tap(phone, /^Current.*12,832/, /^Cheque Deposit/);
  await press(sheet(phone), 'View/Edit');
  await tap(phone, 'Show cheque', 'Re-Open', 'OK');
  await shows(phone, /^Open$/);
  await toTab(phone, 'Sales');
  await tap(phone, /^Asha Stores.*2,832/, /^\S+, ₹2,832\.00$/, 'Cancel payment-in');
  await sheet(phone).getByRole('textbox').fill('cheque bounced');
  await press(sheet(phone), 'Cancel payment-in');
  await shows(phone, /— cheque bounced$/);

  await fromMore(phone, 'Purchases');
  await tap(phone, 'Expenses', 'Add Expense', /^Expense Category/, 'Add Expense Category');
  await fill(phone, { 'Category Name': 'Bank charges' });
  await press(sheet(phone), 'Save');
  await press(phone, 'Add item');
  await sheet(phone).getByRole('textbox').fill('Returned cheque');
  await press(phone, 'Returned cheque');
  await fill(phone, { Price: '118' });
  await press(phone, 'Add');
  await fill(phone, { Date: on(14) });
  await tap(phone, /^Payment mode/, 'Bank transfer', 'Save');
  await button(phone, /^Bank charges.*₹118\.00$/).waitFor();
}

/**
 * From now on a box costs 660 plus 5% tax, a point is worth 0.50, and a customer gets one point for each 200 rupees.
 */
async function changePricesTaxesAndPoints(office: Page) {
  await toTab(office, 'Items');
  await tap(office, 'Biscuits', 'Edit', /^Tax rate/, /^GST@5%/);
  await fill(office, { 'Sale price': '660' });
  await press(office, 'Save');
  await shows(office, '₹660.00');

  await toTab(office, 'Parties');
  await tap(office, 'Loyalty points', 'Loyalty Points Settings', 'Edit Loyalty Setup');
  await fill(office, { 'Amount for 1 point': '200' });
  await press(office, 'Proceed');
  await fill(office, { 'Value of 1 point': '0.50' });
  await tap(office, 'Save rules', 'Yes, Update');
  await shows(office, 'Loyalty rules saved');
}

/** Returns biscuits of the bill of the 8th: `pieces`, or all that are left. The money is refunded. */
async function returnBiscuits(counter: Page, day: number, pieces?: string) {
  await toTab(counter, 'Sales');
  await tap(counter, /^Asha Stores.*1,770/, 'Convert to Return');
  if (pieces) {
    await press(counter, /^Biscuits, 30 ×/);
    await fill(counter, { Qty: pieces });
    await press(sheet(counter), 'Close');
  }
  await fill(counter, { Date: on(day) });
  await toggle(counter, /^Paid in full/);
  await saveRecord(counter);
}

async function sellAtTheNewPrice(phone: Page) {
  // The total is 110 + 5.50 tax, rounded up.
  await newSale(phone, 18, null);
  await addPieces(phone, { Qty: '2' });
  await saveRecord(phone);
  await reads(phone, { Total: '₹116.00' });
}

/**
 * The service refuses a bill for 1,320 + 66 tax, of which 500 were paid. The draft that is recreated from it is
 * complete, and is saved again.
 */
async function aBillIsRefused(counter: Page, refuseNext: () => Promise<unknown>) {
  await newSale(counter, 20, /^Asha/);
  await addLine(counter, biscuits, { Qty: '2' });
  await tap(counter, /^Payment mode/, 'UPI', /^Bank account/, 'Current');
  await fill(counter, { Amount: '500' });
  await press(counter, 'More fields');
  await fill(counter, { 'PO number': 'PO-7' });
  await refuseNext();
  await saveRecord(counter);
  await tap(counter, 'See why', 'Recreate as draft');
  await saveRecord(counter);
  await reads(counter, { Total: '₹1,386.00', Received: '₹500.00', Balance: '₹886.00' });
  await shows(counter, `Dated ${on(20)}`, 'PO-7');
}

async function payTheSupplier(office: Page) {
  await fromMore(office, 'Purchases');
  await tap(office, 'All time', /^Vikas Agencies/, 'Make Payment');
  await expect.poll(() => field(office, 'Amount paid').inputValue()).toBe('6372.00');
  await fill(office, { 'Amount paid': '5000', Date: on(25) });
  await choose(office, 'Bank transfer');
  await tap(office, /^Bank account/, 'Current');
  await saveRecord(office);
}

async function lockTheMonth(office: Page, phone: Page) {
  await fromMore(office, 'Settings');
  await press(office, /^GST settings/);
  await fill(office, { 'Lock bills before': dmyDate(thisMonth) });
  await office.keyboard.press('Enter');

  await toTab(phone, 'Sales');
  await press(phone, /^Asha Stores.*1,770/);
  await shows(phone, `${on(8)} is in a locked period. This entry can't be changed.`);
  expect(await button(phone, 'Edit').count()).toBe(0);
}

/** Checks the balances, the loyalty points and the stock on the phone. */
async function readTheBooks(phone: Page) {
  // Bank: 10,000 + 500 by UPI − 118 − 5,000. Cash: 5,000 + 2,100 + 1,750 + 116 from three bills − 3,000 for honey −
  // 1,750 for two refunds.
  await fromMore(phone, 'Cash & Bank');
  await shows(button(phone, /^Current/), '₹5,382.00');
  await choose(phone, 'Cash In Hand');
  await shows(phone, 'Cash In Hand₹4,216.00');

  // Asha owes 2,832 for her first bill, since her cheque bounced, and 886 of the 1,386 for her last bill. She has the
  // points of these two bills: 28.32, and 6.93 by the new rule of one point for each 200 rupees.
  await toTab(phone, 'Parties');
  for (const name of ['Bina Rao, Settled', 'Madhu Farm, Settled', 'Vikas Agencies, ₹1,372.00 To pay']) {
    await button(phone, name).waitFor();
  }
  await press(phone, 'Asha Stores, ₹3,718.00 To receive');
  await shows(phone, '35.25 pts');

  // 94 of 168 pieces are left: 70 that cost 31.25 each, because two boxes were free, and 24 that cost 37.50 each. The
  // oldest pieces count as sold first.
  await toTab(phone, 'Items');
  await press(phone, 'Biscuits');
  await shows(phone, '7.83 BOX', '₹3,087.50');
  await toTab(phone, 'Items');
  await press(phone, 'Honey');
  await shows(phone, '10 PCS', '₹1,500.00');
}

async function print(page: Page) {
  await press(page, 'Print');
  await button(page, 'Download PDF').waitFor();
  await press(page, 'Print');
}

/**
 * Checks the printouts of the bill of the 8th and of the second return from that bill. Both were printed after prices,
 * taxes and points had changed.
 */
async function readThePapers(page: Page, printed: readonly string[]) {
  const papers = [
    [
      `Return No. 2 Date ${on(22)} Invoice No. 3 Invoice date ${on(8)}`,
      'Biscuits 1905 18 6 PCS 50.00 162.00 1,062.00',
      '1905 900.00 9% 81.00 9% 81.00 162.00',
      'Loyalty Returned ₹12.00 (12) Paid ₹1,050.00 Balance ₹0.00',
    ],
    [
      `Invoice No. 3 Date ${on(8)}`,
      'Biscuits 1905 30 6 PCS 50.00 270.00 1,770.00',
      '1905 1,500.00 9% 135.00 9% 135.00 270.00',
      'Loyalty Redeemed ₹20.00 (20) Received ₹1,750.00 Balance ₹0.00',
    ],
  ];
  for (const [at, texts] of papers.entries()) {
    const paper = (await printOut(page, printed[at] ?? '')).texts.join(' ');
    for (const text of texts) expect(paper).toContain(text);
  }
}

const ofTheMonth = {
  // Bills for 8,204 − returns for 1,770, and 4,466 received − 1,750 refunded.
  'Sale report': { Total: '₹6,434.00', Received: '₹2,716.00', Balance: '₹3,718.00' },
  'Purchase report': { Total: '₹9,372.00', Paid: '₹8,000.00', 'Unpaid, not due yet': '₹1,372.00' },
  // 74 pieces that cost 31.25 and 10 jars that cost 150 were sold for 3,830 and 2,000.
  'Bill-wise profit': {
    'Total sale amount': '₹5,830.00',
    'Cost of goods sold': '₹3,812.50',
    'Profit or loss': '₹2,017.50',
  },
  // The net profit is 118 less for bank charges, and 0.50 more from rounding.
  'Profit & loss': { 'Net sales': '₹5,830.00', 'Gross profit': '₹2,017.50', 'Net profit': '₹1,900.00' },
  'All transactions': { 'Payments in': '₹0.00', 'Payments out': '₹5,000.00' },
  'Cash flow': { 'Cash in': '₹8,966.00', 'Cash out': '₹4,750.00', 'Closing cash': '₹4,216.00' },
  'Bank statement': { Balance: '₹5,382.00' },
  'Loyalty points': { 'Points earned': '56.25', 'Points redeemed': '0', 'Points left': '56.25' },
  'GST Report': { 'Total Tax Collected': '₹603.50', 'Total Tax Paid': '₹972.00' },
};

const atItsEnd = {
  'Stock summary': { 'Stock value': '₹4,587.50' },
  'All parties': { 'To receive': '₹3,718.00', 'To pay': '₹1,372.00' },
  // Assets: 9,598 money, 3,718 to receive, 972 tax credit, and the stock. Liabilities: 1,372 to pay, 603.50 tax.
  'Balance sheet': {
    'Total assets': '₹18,875.50',
    'Total liabilities': '₹1,975.50',
    'Profit this year': '₹1,900.00',
  },
};

async function readTheReports(office: Page) {
  await fromMore(office, 'Reports');
  for (const [title, figures] of Object.entries(ofTheMonth)) {
    await tap(office, title, 'Previous');
    await reads(office, figures);
    await office.goBack();
  }
  for (const [title, figures] of Object.entries(atItsEnd)) {
    await tap(office, title, /^As on/);
    await fill(sheet(office), { 'As on': dmyDate(addDays(thisMonth, -1)) });
    await press(sheet(office), 'Apply');
    await reads(office, { ...figures });
    await office.goBack();
  }
}

const taxed = (rt: number, txval: number, half: number) => ({ rt, txval, camt: half, samt: half, csamt: 0 });
const toAsha = (val: number, ...tax: Parameters<typeof taxed>) => ({
  ...{ val, pos: '27', rchrg: 'N', inv_typ: 'R' },
  itms: [{ num: 1, itm_det: taxed(...tax) }],
});
const fileDay = (day: number) => on(day).replaceAll('/', '-');
const bill = (inum: string, day: number, sold: ReturnType<typeof toAsha>) => ({ inum, idt: fileDay(day), ...sold });
const note = (nt_num: string, day: number, back: ReturnType<typeof toAsha>) => ({
  ...{ ntty: 'C', nt_num, nt_dt: fileDay(day) },
  ...back,
});
const code = (num: number, hsn_sc: string, user_desc: string, uqc: string, qty: number, tax: object) => ({
  ...{ num, hsn_sc, desc: '', user_desc, uqc, qty, iamt: 0 },
  ...tax,
});

/** The expected GSTR-1 return. Bill number 5 is missing, because the service refused that bill. */
const gstr1 = {
  gstin: '27ABCDE1234F1Z0',
  fp: month.split('-').reverse().join(''),
  version: expect.any(String),
  hash: 'hash',
  b2b: [
    {
      ctin: '27AAPFU0939F1ZV',
      inv: [
        bill('1', 5, toAsha(2832, 18, 2400, 216)),
        bill('3', 8, toAsha(1770, 18, 1500, 135)),
        bill('6', 20, toAsha(1386, 5, 1320, 33)),
      ],
    },
  ],
  b2cs: [{ sply_ty: 'INTRA', typ: 'OE', pos: '27', ...taxed(5, 2110, 52.75) }],
  cdnr: [
    {
      ctin: '27AAPFU0939F1ZV',
      nt: [note('1', 16, toAsha(708, 18, 600, 54)), note('2', 22, toAsha(1062, 18, 900, 81))],
    },
  ],
  // Returned goods are subtracted. Two pieces are a sixth of a box.
  hsn: {
    hsn_b2b: [
      code(1, '1905', 'Biscuits', 'BOX', 2, taxed(5, 1320, 33)),
      code(2, '1905', 'Biscuits', 'BOX', 4, taxed(18, 2400, 216)),
    ],
    hsn_b2c: [
      code(1, '0409', 'Honey', 'PCS', 10, taxed(5, 2000, 50)),
      code(2, '1905', 'Biscuits', 'BOX', 0.17, taxed(5, 110, 2.75)),
    ],
  },
  doc_issue: {
    doc_det: [
      { doc_num: 1, docs: [{ num: 1, from: '1', to: '6', totnum: 5, cancel: 0, net_issue: 5 }] },
      { doc_num: 5, docs: [{ num: 1, from: '1', to: '2', totnum: 2, cancel: 0, net_issue: 2 }] },
    ],
  },
};

async function writeTheReturn(office: Page) {
  // The figures are the sales, the CGST on the sales, half of the tax credit for Vikas's bill, and the purchase from
  // the farm.
  await tap(office, 'GSTR-3B', 'Previous');
  await shows(office, '₹5,830.00', '₹301.75', '₹486.00', '₹3,000.00');
  await office.goBack();

  await tap(office, 'GSTR-1', 'Previous');
  await reads(office, { 'Total Value': '₹6,434.00', 'Taxable Value': '₹5,830.00', CGST: '₹301.75', SGST: '₹301.75' });
  await shows(button(office, /^B2B/), '₹5,220.00', '₹384.00');
  await shows(button(office, /^B2C \(S\)/), '₹2,110.00', '₹52.75');
  await shows(button(office, /^CDNR/), '-₹1,500.00', '-₹135.00');
  const [file] = await Promise.all([office.waitForEvent('download'), press(office, 'JSON')]);
  expect(JSON.parse(await readFile(await file.path(), 'utf8'))).toEqual(gstr1);
}

inBrowser('a month in a shop', () => {
  test('three devices trade through the screens only, and every report, page and printout agrees', {
    timeout: 600_000,
  }, async () => {
    const shop = await createShop({ settings, fill: openingDay });
    // The counter signs in first, so it uses the shop's shared bill numbers without asking the service. Once another
    // device needs a number, the counter hands these numbers over to the service.
    const counter = await shop.visit({ width: 1024 });
    const [phone, office] = await Promise.all([shop.visit({ width: 360 }), shop.visit({ width: 1366 })]);
    const printed = await watchDialog(counter);
    const inStep = () => Promise.all([phone, counter, office].map(allSent));
    const { deviceId } = await (await booksOn(counter)).evaluate(({ deviceId }) => ({ deviceId }));
    const refuseNext = () =>
      shop.api.request({
        method: 'POST',
        path: '/v1/sync/refuse-next',
        headers: { 'X-Company-Id': shop.companyId },
        body: { device_id: deviceId, reason: 'validation_failed' },
      });

    await fillTheShelves(phone, office);
    await inStep();
    await sell(counter);
    await inStep();
    await bounceCheque(phone);
    await changePricesTaxesAndPoints(office);
    await inStep();
    await returnBiscuits(counter, 16, '12');
    // The total is 600 + 108 tax. 8 of the 20 points are returned, too.
    await reads(counter, { Total: '₹708.00' });
    await sellAtTheNewPrice(phone);
    await aBillIsRefused(counter, refuseNext);
    await returnBiscuits(counter, 22);
    await reads(counter, { Total: '₹1,062.00' });
    await print(counter);
    await expect.poll(() => printed.length).toBe(1);
    await toTab(counter, 'Sales');
    await press(counter, /^Asha Stores.*1,770/);
    await reads(counter, { Total: '₹1,770.00' });
    await print(counter);
    await expect.poll(() => printed.length).toBe(2);
    await payTheSupplier(office);
    await inStep();

    await lockTheMonth(office, phone);
    await readTheBooks(phone);
    await readTheReports(office);
    await writeTheReturn(office);
    await readThePapers(await office.context().newPage(), printed);
  });
});
