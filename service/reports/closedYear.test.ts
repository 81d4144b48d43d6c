/*
 * Runs a simulated shop on a faked clock and checks that reports of past periods keep their
 * figures when items, parties, settings or bills change later. `openShop` gives each test a
 * company, which computes the reports, and a device, on which changes are made. A change stays on
 * the device until it is pushed, so a test has to send before it reads a figure. The tests move
 * the date by hand, because the day of a change decides from when reports show it. The first test
 * puts long lists of changes through one loop, and the others follow single cases with amounts
 * that can be worked out by hand.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { MasterRepository } from '@/data/items/masterRepository';
import type { TableName } from '@/data/schema/schema';
import type { ColumnRecord } from '@/data/store/sql';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { openTestDevice, type TestDevice } from '../testing/testDevice';
import { datedReports, movedPages, pagesOf } from './testing/pastReports';
import { openShopOnFile, type Page } from './testing/reportShop';
import { tradeTwoYears } from './testing/twoYears';

// `openShop` replaces the clock in each test. Putting the real one back keeps a moved date from
// leaking into whatever runs next.
afterEach(() => void vi.useRealTimers());

const owner = { orgId: shop.orgId, companyId: shop.companyId };
/**
 * Writes go to the device's own database, so the company learns of them only when the device
 * pushes.
 */
const masters = ({ db, hlc }: TestDevice) => new MasterRepository(db, hlc);

/**
 * A function of the device and not a finished action: the lists below are built when the module
 * loads, before a device exists, and the test runs their entries one at a time.
 */
type Change = (device: TestDevice) => Promise<unknown>;
const edit =
  (table: TableName, id: string, columns: ColumnRecord): Change =>
  (device) =>
    masters(device).update(table, id, columns);
const item = (id: string, columns: ColumnRecord) => edit('items', id, columns);
const isStock = (id: string, on: boolean) => item(id, { track_stock: on ? 1 : 0 });
/**
 * Sets both columns together, since a service is not counted and goods are. Turning a service back
 * into goods therefore also switches counting on, so after `true` and then `false` the item is
 * counted, whatever it was before.
 */
const isService = (id: string, on: boolean) => item(id, { kind: on ? 'service' : 'goods', track_stock: on ? 0 : 1 });

const add =
  (table: TableName, columns: ColumnRecord): Change =>
  (device) =>
    masters(device).insert(table, shop.orgId, shop.companyId, columns);
const remove =
  (table: TableName, id: string): Change =>
  (device) =>
    masters(device).softDelete(table, id);
/**
 * One value per setting, chosen by type so that it normally differs from the default: a bool is
 * negated, an enum takes its first option other than the default, a string becomes "x", and
 * anything else takes its `max`, or 500 without one. An enum that has no other option keeps its
 * value.
 */
const otherSettings = Object.entries(SettingsRegistry.defaults()).map(([key, value]) => {
  const { type, options = [], max = null } = SettingsRegistry.lookup(key) ?? {};
  if (type === 'enum') return [key, options.find((option) => option !== value) ?? value];
  return [key, type === 'bool' ? !value : type === 'string' ? 'x' : (max ?? 500)];
});

/** Cells and pages that change with a unit, an HSN code or a category. GSTR-9 lists goods by HSN code and unit. */
const unit = ['unit', 'gstr9'];
const code = ['hsn', 'gstr9'];
const category = ['category_id', 'category_name'];

/**
 * Changes to items, parties, settings and other records. The test makes one change each day, and none may change a
 * report of the past.
 */
const tidied: readonly (readonly [what: string, change: Change])[] = [
  ['goods in stock are no longer counted', isStock(shop.soap, false)],
  ['they are counted again', isStock(shop.soap, true)],
  ['goods in stock become a service', isService(shop.oil, true)],
  ['and goods again', isService(shop.oil, false)],
  ['goods in stock are deleted', (device) => device.items.delete(shop.cup)],
  ['and brought back', item(shop.cup, { deleted_at: null })],
  ['and deleted for good', (device) => device.items.delete(shop.cup)],
  ['uncounted goods are counted', isStock('nail', true)],
  ['a service becomes goods', isService(shop.repair, false)],
  ['an item is hidden', (device) => device.items.setActive(shop.syrup, false)],
  ['an item is described', item(shop.soap, { description: 'x', location: 'x', min_stock: '500' })],
  ['a purchase price holds its tax', item(shop.oil, { purchase_price_inclusive: 1 })],
  ['another tax rate', item(shop.soap, { gst_rate: '5', cess_rate: '1', tax_group_id: null })],
  ['no batches any more', item(shop.syrup, { track_batch: 0 })],
  ['no serial numbers any more', item(shop.phone, { track_serial: 0 })],
  ['a second unit', item(shop.oil, { secondary_unit_id: 'box', conversion_factor: '0.1' })],
  ['a new item', add('items', { kind: 'goods', name: 'Brush', track_stock: 1, is_active: 1 })],
  ['a unit has decimals', edit('units', 'pcs', { decimals: 2 })],
  ['a unit is deleted', remove('units', 'box')],
  ['a new category', add('categories', { name: 'Food' })],
  ['an item moves to another category', item(shop.soap, { category_id: 'home' })],
  ['and that one is deleted', remove('categories', 'home')],
  ['a registered customer gives up', edit('parties', shop.farCustomer, { gstin: '', gst_type: 'unregistered' })],
  ['a customer moves to another state', edit('parties', shop.farCustomer, { state_code: '07' })],
  ['a supplier has another GSTIN', edit('parties', shop.supplier, { gstin: '29ABCDE1234F1ZW', state_code: '29' })],
  ['a supplier joins the composition scheme', edit('parties', shop.supplier, { gst_type: 'composition' })],
  ['a dealer leaves it', edit('parties', 'small', { gst_type: 'regular' })],
  ['a supplier registers', edit('parties', shop.trader, { gst_type: 'regular' })],
  ['a supplier buys too', edit('parties', shop.supplier, { kind: 'both' })],
  ['a customer turns supplier', edit('parties', shop.customer, { kind: 'supplier' })],
  ['a party is hidden', (device) => device.parties.setActive(shop.customer, false)],
  ['a party without bills is deleted', (device) => device.parties.delete(shop.otherCustomer)],
  ['a party moves to another group', edit('parties', shop.customer, { group_id: 'far' })],
  ['its former group is deleted', remove('party_groups', 'near')],
  ['and its present one', (device) => device.parties.deleteGroup('far')],
  ['a new party', add('parties', { name: 'Chitra', kind: 'customer', is_active: 1 })],
  ['the firm moves to another state', edit('firms', shop.firmId, { state_code: '29' })],
  ['the firm joins the composition scheme', edit('firms', shop.firmId, { gst_registration: 'composition' })],
  ['the firm gives its registration up', edit('firms', shop.firmId, { gstin: '' })],
  ['another firm is the main one', edit('firms', shop.firmId, { is_default: 0 })],
  ['its turnover', edit('firms', shop.otherFirmId, { is_default: 1, aggregate_turnover_minor: 9 })],
  ['a new firm', add('firms', { name: 'West', gstin: '24ABCDE1234F1Z6', state_code: '24', is_default: 0 })],
  ['a tax rate changes', edit('tax_rates', 'cgst-9', { percent: '14', component: 'cess' })],
  ['a tax rate is renamed', edit('tax_rates', 'sgst-9', { name: 'State 9' })],
  ['a tax group is exempt', edit('tax_groups', 'gst-18', { exempt: 1 })],
  ['a tax group is deleted', remove('tax_groups', 'gst-18')],
  ['an account moves to direct expenses', edit('accounts', 'acc-RENT', { group_code: 'G_DIRECT_EXPENSES' })],
  ['an account goes below another', edit('accounts', 'acc-ROUND_OFF', { parent_ledger_code: 'SALES' })],
  ['a new account', add('accounts', { code: 'VAN', name: 'Van', type: 'asset', kind: 'ledger' })],
  ['a bank is deleted', remove('bank_accounts', shop.otherBankId)],
  ['a new godown', add('branches', { name: 'Yard', code: 'YARD', is_default: 0 })],
  ['every setting', ({ settings }) => settings.setMany({ ...owner, values: Object.fromEntries(otherSettings) })],
];

/**
 * Changes that also show in reports of the past, e.g. new names, codes and prices. Each with the cells and pages that
 * may change.
 */
const renamed: readonly (readonly [what: string, change: Change, follows: readonly string[]])[] = [
  ['their purchase price changes meanwhile', item(shop.soap, { purchase_price: '75' }), ['purchase_price']],
  ['an item is renamed', item(shop.soap, { name: 'Soap bar' }), ['item_name', 'items']],
  ['an item gets a code', (device) => device.items.setCode(shop.soap, 'S1'), ['item_code']],
  ['an HSN code is mended', item(shop.soap, { hsn_sac: '3402' }), code],
  ['sale prices change', item(shop.soap, { sale_price: '9', mrp: '9', price_inclusive: 1 }), ['sale_price']],
  ['another base unit', item(shop.oil, { unit_id: 'kg' }), unit],
  ['a unit is renamed', edit('units', 'pcs', { code: 'NOS', name: 'Numbers' }), unit],
  ['a unit is filed as another', edit('units', 'pcs', { uqc: 'NOS' }), unit],
  ['a category is renamed', edit('categories', 'wash', { name: 'Cleaning' }), category],
  ['and deleted', remove('categories', 'wash'), []],
  [
    'somebody who had no GSTIN gets one',
    edit('parties', shop.customer, { gstin: '27AAPFU0939F1ZV', gst_type: 'regular' }),
    ['gstin'],
  ],
  ['a party is renamed', edit('parties', shop.customer, { name: 'Asha B' }), ['party_name', 'name']],
  [
    'a phone and a limit',
    edit('parties', shop.customer, { phone: '98', credit_limit_minor: 5 }),
    ['phone', 'party_phone', 'credit_limit'],
  ],
  ['the firm is renamed', edit('firms', shop.firmId, { name: 'New name' }), ['value']],
  ['a tax group is renamed', edit('tax_groups', 'gst-18', { name: 'Most goods' }), ['tax_name']],
  [
    'an account is renamed',
    edit('accounts', 'acc-RENT', { name: 'Rent of the shop' }),
    ['text', 'category', 'account_name'],
  ],
  ['a bank is renamed', edit('bank_accounts', shop.bankId, { name: 'City Bank' }), ['name', 'bank']],
  ['a godown is renamed', edit('branches', shop.otherGodownId, { name: 'Shed' }), ['from_godown', 'to_godown']],
];

/**
 * The closed financial year, April to March. The clock starts in December 2026, so this year and
 * both months below are already past when the first change is made. One month lies inside the year
 * and the other after it, which also covers a past month of the current year.
 */
const year = { from: '2025-04-01', to: '2026-03-31' };
const months = [
  { from: '2025-05-01', to: '2025-05-31' },
  { from: '2026-05-01', to: '2026-05-31' },
];
/**
 * Only the two months are read with these firms. The year is read without them.
 */
const firms = [shop.firmId, shop.otherFirmId];
/**
 * The results of these reports are compared before and after each change in the lists `tidied` and `renamed`. All
 * `datedReports` are compared only once: before the first and after the last change in `tidied`.
 */
const checkedOften = ['bill_profit', 'stock_summary', 'balance_sheet', 'gstr2'];
/**
 * The same parameters go into each reading before and after a change, so a difference between two
 * readings can only come from the change or from the moved clock.
 */
const needed = {
  party_id: shop.customer,
  item_id: shop.soap,
  bank_account_id: shop.bankId,
  order_type: 'sale_order',
  firm_id: shop.firmId,
};

async function openShop() {
  // Only `Date` is faked. Real timers keep running, so code that waits for one does not hang.
  // 06:00 UTC is 11:30 in India, which puts the UTC date and the Indian date on the same day. The
  // clock is set before the shop opens, so that whatever is stamped while opening carries this day
  // too.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-12-20T06:00:00Z') });
  const company = await openShopOnFile();
  const device = await openTestDevice(company, 'counter1');
  // Sessions must not expire while the test moves the clock on.
  company.store.run('UPDATE tokens SET expires_ms = ?', Number.MAX_SAFE_INTEGER);
  await device.pull();
  // Pushes the device's changes and fails at once if the company rejects one. Otherwise a rejected
  // change would leave the reports as they were, and a test that expects no difference would pass
  // without having tested anything.
  const send = async () => {
    expect((await device.push()).filter(({ rejected }) => rejected !== 0)).toEqual([]);
  };

  /** One summary figure of a report. */
  async function figure(reportId: string, id: string, params: Record<string, string>): Promise<string> {
    // The company computes the report, not the device. Changes that have not been pushed yet do
    // not show in the figure.
    return (await company.run(reportId, params)).figures[id];
  }
  return { ...company, device, send, figure };
}

// Makes one change a day and compares the reports after it with those just before it, so a moved
// cell can be traced to a single change. The order of the lists matters: many entries build on
// earlier ones, such as a category that is deleted after the item has moved into it.
test('later changes to items, accounts and settings change no report of a closed year or of a past month', async () => {
  const company = await openShop();
  const { device, send } = company;
  await tradeTwoYears(company, device);
  await send();
  // Collects the cells that moved, by the label of the change, instead of stopping at the first. A
  // failure then shows the whole picture in one run, which matters for a test this slow. Labels
  // should stay unique, or a later entry replaces an earlier one.
  const found: Record<string, string[]> = {};
  const compare = (what: string, ...pages: Parameters<typeof movedPages>) => {
    const moved = movedPages(...pages);
    if (moved.length > 0) found[what] = moved;
  };
  // Reads the few reports of `checkedOften`, for the year only, because this runs after each
  // change. The filter passes over an id that `datedReports` does not contain, so the ids must
  // match exactly.
  const readOftenChecked = () =>
    pagesOf(company, year, needed, { defs: datedReports.filter(({ id }) => checkedOften.includes(id)) });
  // Position 0 is the year, and 1 and 2 are the months. The comparison pairs the two readings by
  // this position, so the order must be the same both times.
  const all = async () => [
    await pagesOf(company, year, needed),
    ...(await Promise.all(months.map((month) => pagesOf(company, month, needed, { firms })))),
  ];

  let before = await readOftenChecked();
  async function applyChange(what: string, change: Change, mayFollow: readonly string[] = []) {
    // Moves on by 24 hours, so that no two changes fall on one day. If stock counting were
    // switched off and on again within a day, the two would cancel out and the case would go
    // untested.
    vi.setSystemTime(Date.now() + 86_400_000);
    await change(device);
    await send();
    const after = await readOftenChecked();
    compare(what, before, after, mayFollow);
    // The next change is measured against this state. Without this step, a cell that moved once
    // would be reported again for each later change.
    before = after;
  }
  // Has to be read before the loop, as it is the only full set of reports from before the changes.
  const first = await all();
  for (const [what, change] of tidied) await applyChange(what, change);
  // Comes before the `renamed` entries, because those are allowed to move cells and would blur
  // this comparison, which allows none.
  for (const [index, pages] of (await all()).entries()) compare(`period ${index}`, first[index] ?? new Map(), pages);
  // Spreads the label, the change and the cells that may follow it into the three parameters. An
  // entry with an empty third part is held to the same rule as those in `tidied`.
  for (const change of renamed) await applyChange(...change);
  expect(found).toEqual({});
}, 120_000);

// Switches counting off for one day and on again, then sells the rest and deletes the item. The
// stock value must follow the switches day by day, while the profit of both years must stay.
test('remaining stock has a value until the day on which it is no longer counted, and again from the day on which it is', async () => {
  const { device, send, figure } = await openShop();
  const { finalizer, stock, items } = device;
  const [cost, price] = [toDecimal('60'), '100'];
  const place = { ...owner, branchId: shop.godownId, itemId: shop.soap };
  // 100 pieces at 60 come in and 40 are sold, so 60 × 60 = 3600.00 remains at the end of March
  // 2026 and stays until the next sale.
  await stock.recordOpeningStock({ ...place, qty: toDecimal('100'), costPerUnit: cost, asOf: new Date('2025-04-01') });
  const sell = (docDate: string, qty: string) =>
    finalizer.finalizeNew(documentInput('sale', { docDate, lines: [line('soap', qty, { unitPrice: price })] }));
  await sell('2025-08-01', '40');

  const years = [year, { from: '2026-04-01', to: '2027-03-31' }];
  /** The stock's value at the end of some days. */
  const stockValues = async (...days: string[]) => {
    // The changes have to reach the company before the figures are read.
    await send();
    return Promise.all(days.map((date) => figure('stock_summary', 'value', { date })));
  };
  // The end of the closed year, then the four days around the switches. The last three still lie
  // ahead of the clock at the first reading, and the value simply carries on to them.
  const days = ['2026-03-31', '2026-12-20', '2026-12-21', '2026-12-22', '2026-12-23'];
  expect(await stockValues(...days)).toEqual(days.map(() => '3600.00'));
  const on = async (day: string, change: Change) => {
    vi.setSystemTime(Date.parse(`${day}T06:00:00Z`));
    await change(device);
  };
  await on('2026-12-21', isStock(shop.soap, false));
  // Counting stops from the 21st on. The 20th and the closed year keep 3600.00.
  expect(await stockValues(...days)).toEqual(['3600.00', '3600.00', '0.00', '0.00', '0.00']);
  await on('2026-12-22', isStock(shop.soap, true));
  // A mistake that is corrected on the same day leaves no trace.
  await on('2026-12-23', isService(shop.soap, true));
  await on('2026-12-23', isService(shop.soap, false));
  // The 21st stays at 0.00, even though the item is counted again: switching on works from its own
  // day and does not fill the gap.
  expect(await stockValues(...days)).toEqual(['3600.00', '3600.00', '0.00', '3600.00', '3600.00']);

  const profits = () =>
    Promise.all(
      years.flatMap((year) => [figure('bill_profit', 'profit', year), figure('profit_loss', 'net_profit', year)]),
    );
  // Sells the remaining 60 on the day on which the item is then deleted. Year one earns 40 × (100
  // − 60) = 1600.00 and year two 60 × 40 = 2400.00, each read from two reports that must agree.
  await sell('2026-12-23', '60');
  await send();
  expect(await profits()).toEqual(['1600.00', '1600.00', '2400.00', '2400.00']);
  // `ItemStock.cost` gives 0 for a line only if the item was tracked neither at the start nor at
  // the end of the bill's day. The soap was still tracked when this day began, so its cost of 60 ×
  // 60 = 3600.00 stays. Without it, the sale would count as 6000.00 of profit.
  await on('2026-12-23', () => items.delete(shop.soap));
  await send();
  expect(await profits()).toEqual(['1600.00', '1600.00', '2400.00', '2400.00']);
});

// Counting is off before the period, on during its first day and off again by its end. A report
// that looked only at the state before the period or at its end would leave the item out, along
// with the 4 pieces sold.
test('an item is in the stock reports of a period if its stock was tracked on the first day only', async () => {
  const { device, send, run } = await openShop();
  for (const [day, on] of [
    ['2026-12-21', false],
    ['2026-12-22', true],
    ['2026-12-23', false],
  ] as const) {
    vi.setSystemTime(Date.parse(`${day}T06:00:00Z`));
    await isStock(shop.soap, on)(device);
    // The sale follows the switch on the same day, so the item is already counted when the bill is
    // saved.
    if (on) await device.finalizer.finalizeNew(documentInput('sale', { docDate: day, lines: [line('soap', '4')] }));
    await send();
  }
  const period = { from: '2026-12-22', to: '2026-12-24', item_id: shop.soap };
  const sold = async (id: string, column: string) => (await run(id, period)).rows.map((row: Page) => row[column]);
  expect([await sold('stock_detail', 'qty_out'), await sold('item_detail', 'sale_qty')]).toEqual([['4'], ['4']]);
});

// The sale was made under "wash", which is deleted by the end of the period. `categoriesOf` no
// longer finds its name and takes the item's present category instead. For a period that ended on
// the day of the sale, `namesOf` would still return "wash".
test('after a category was merged into another, its old sales count under the other', async () => {
  const { device, send, run, write } = await openShop();
  write('categories', 'wash', { name: 'Washing' });
  write('categories', 'home', { name: 'Home' });
  // `write` puts the records on the company's side. The device has to fetch them before it can
  // move an item between them.
  await device.pull();
  await item(shop.soap, { category_id: 'wash' })(device);
  await device.finalizer.finalizeNew(documentInput('sale', { docDate: '2026-12-20' }));
  await send();
  vi.setSystemTime(Date.parse('2026-12-21T06:00:00Z'));
  await item(shop.soap, { category_id: 'home' })(device);
  await remove('categories', 'wash')(device);
  await send();
  const { rows } = await run('category_totals', { from: '2026-12-01', to: '2026-12-31' });
  expect(rows.map((row: Page) => row.category_name)).toEqual(['Home']);
});

// The phone makes its changes on the 21st but sends them on the 24th, when the days before the
// 23rd are locked. They therefore count from the 23rd, the first open day: the 22nd keeps 2 × 10 ×
// 60 = 1200.00, and the 23rd shows 0.00.
test('changes by a phone that was offline while the books were closed do not change the reports of the closed year', async () => {
  const { device, send, figure, set } = await openShop();
  const place = { ...owner, branchId: shop.godownId, costPerUnit: toDecimal('60'), asOf: new Date('2026-04-01') };
  for (const itemId of [shop.soap, shop.oil]) {
    await device.stock.recordOpeningStock({ ...place, itemId, qty: toDecimal('10') });
  }
  await send();
  vi.setSystemTime(Date.parse('2026-12-21T06:00:00Z'));
  await isStock(shop.soap, false)(device);
  await device.items.delete(shop.oil);
  vi.setSystemTime(Date.parse('2026-12-24T06:00:00Z'));
  // The lock must be in place before the phone sends. In the other order, the changes would arrive
  // while the 21st was still open.
  set('tax.lock_before', '2026-12-23');
  await send();
  const stockValues = (date: string) => figure('stock_summary', 'value', { date });
  expect([await stockValues('2026-12-22'), await stockValues('2026-12-23')]).toEqual(['1200.00', '0.00']);
});

test('goods that come back in April are worth what they cost, and leave the stock and the profit of March', async () => {
  const { device, send, run, figure } = await openShop();
  const save = async (docType: DocumentInput['docType'], docDate: string, qty: string, unitPrice: string, more = {}) =>
    (
      await device.finalizer.finalizeNew(
        documentInput(docType, { docDate, lines: [line('soap', qty, { unitPrice })], ...more }),
      )
    ).invoiceId;
  // `entries()` counts from 0, so the purchases fall on 1, 2 and 3 March: 100 pieces each at 40,
  // 44 and 50. Their order decides which cost each sale uses up, as the oldest goods leave first.
  for (const [day, price] of ['40', '44', '50'].entries()) await save('purchase', `2026-03-0${day + 1}`, '100', price);
  const refInvoiceId = await save('sale', '2026-03-10', '100', '70');
  await save('sale', '2026-03-11', '80', '70');
  const readMovements = async () => {
    await send();
    const march = { from: '2026-03-01', to: '2026-03-31' };
    const stock = (date: string) => figure('stock_summary', 'value', { date });
    return [
      await stock(march.to),
      await stock('2026-04-30'),
      await figure('bill_profit', 'profit', march),
      await figure('profit_loss', 'net_profit', march),
      (await run('item_profit', march)).rows,
    ];
  };
  const before = await readMovements();
  // The first sale uses the 100 at 40 and the second 80 of those at 44. That leaves 20 × 44 + 100
  // × 50 = 5880.00 in stock, and a profit of 100 × 30 + 80 × 26 = 5080.00.
  expect(before.slice(0, 4)).toEqual(['5880.00', '5880.00', '5080.00', '5080.00']);
  // `refInvoiceId` ties the return to the first sale, whose goods cost 40. So 50 × 40 = 2000.00
  // comes back and April rises to 7880.00. At the cost of the second sale it would have been
  // 2200.00 more.
  await save('credit_note', '2026-04-05', '50', '70', { refInvoiceId });
  expect(await readMovements()).toEqual([before[0], '7880.00', ...before.slice(2)]);
});

// Takes three advances in March and ends each order in another way: billed with the bill then
// cancelled, cancelled in an open period, and cancelled after its month was locked. March must
// look the same afterwards, and the money paid back must appear on a later day.
test.each(['sale_order', 'purchase_order'] as const)(
  'the advance of a %s counts on the days on which it was paid and paid back, however the order ends',
  async (docType) => {
    const { device, send, run, set, refusals } = await openShop();
    const { finalizer } = device;
    const [march, december] = ['2026-03-10', '2026-12-20'];
    const partyId = docType === 'sale_order' ? shop.customer : shop.supplier;
    const bank = { mode: 'upi', bankAccountId: shop.bankId } as const;
    const order = async (id: string, money: DocumentInput['receivedRows']) =>
      finalizer.finalizeNew(documentInput(docType, { docDate: march, receivedRows: money }), { id });
    // Amounts are in paise, so 500n shows as 5.00. The three advances differ, so each movement in
    // the books can be traced to its order.
    await order('billed', [{ ...bank, amountMinor: 500n }]);
    await order('given up', [{ mode: 'cash', amountMinor: 700n }]);
    await order('locked', [{ mode: 'cash', amountMinor: 900n }]);
    await finalizer.finalizeNew(
      documentInput(docType === 'sale_order' ? 'sale' : 'purchase', {
        docDate: '2026-04-05',
        conversion: { sources: ['billed'], bulk: false },
        receivedRows: [{ mode: 'advance', amountMinor: 500n }],
      }),
      { id: 'bill' },
    );

    // An advance on a sale order comes in and one on a purchase order goes out. Swapping the words
    // lets both cases share the expectations below.
    const [inWay, outWay] = docType === 'sale_order' ? ['in', 'out'] : ['out', 'in'];
    // Writes each filled cell as "date way amount" and leaves out empty ones. Rows without a date,
    // such as those of the day book, begin with a blank, and a row with both money and a total
    // gives two entries.
    const moved = (rows: readonly Page[], names: Record<string, string>) =>
      rows.flatMap((row) =>
        Object.entries(names).flatMap(([column, way]) =>
          row[column] ? [`${row.date ?? ''} ${way} ${row[column]}`] : [],
        ),
      );
    /** The movements in the cash flow, the bank statement, the party's statement, and the day books of three days. */
    const readMovements = async () => {
      await send();
      const days = [march, '2026-04-05', december];
      const period = { from: march, to: december };
      const books = await Promise.all(days.map((date) => run('day_book', { date })));
      return {
        cash: moved((await run('cash_flow', period)).rows, { cash_in: 'in', cash_out: 'out' }),
        bank: moved((await run('bank_statement', { ...period, bank_account_id: shop.bankId })).rows, {
          deposit: 'in',
          withdrawal: 'out',
        }),
        days: books.map(({ rows }) => moved(rows, { money_in: 'in', money_out: 'out', total: 'of' })),
        nets: books.map(({ figures }) => Math.abs(Number(figures.net))),
        party: (await run('party_statement', { from: march, to: '2026-03-31', party_id: partyId })).rows.map(
          (row: Page) => `${row.doc_type} ${row.total} ${row.received}`,
        ),
      };
    };
    // The day book lists each order with its advance and its total, so three orders give six
    // entries. The net is 5 + 7 + 9 = 21, compared without its sign because the two order types
    // move money in opposite directions.
    const advancesTaken = ['5.00', '7.00', '9.00'].flatMap((amount) => [` ${inWay} ${amount}`, ' of 118.00']);
    const before = await readMovements();
    expect(before).toEqual({
      cash: [`${march} ${inWay} 7.00`, `${march} ${inWay} 9.00`],
      bank: [`${march} ${inWay} 5.00`],
      days: [advancesTaken, [' of 118.00'], []],
      nets: [21, 0, 0],
      party: ['5.00', '7.00', '9.00'].map((advance) => `${docType} 118.00 ${advance}`),
    });

    await finalizer.cancelInvoice('bill', 'too late');
    await finalizer.cancelInvoice('given up', 'too dear');
    // Locks March after two orders have ended and before the third is cancelled. The pull tells
    // the device of the lock, so it cancels the last order knowing that its month is closed.
    set('tax.lock_before', '2026-04-01');
    await device.pull();
    await finalizer.cancelInvoice('locked', 'moved away');
    // The bank advance goes back on 5 April, the date of the cancelled bill, and the two cash
    // advances on the day of cancelling: 7 + 9 = 16. The March entries are still there, including
    // the totals of the cancelled orders.
    expect(await readMovements()).toEqual({
      cash: [...before.cash, `${december} ${outWay} 7.00`, `${december} ${outWay} 9.00`],
      bank: [...before.bank, `2026-04-05 ${outWay} 5.00`],
      days: [advancesTaken, [` ${outWay} 5.00`], [` ${outWay} 7.00`, ` ${outWay} 9.00`]],
      nets: [21, 5, 16],
      party: before.party,
    });
    expect(refusals()).toEqual([]);
  },
);

// Item and party change category and group on the 21st. Each filter is tried for the day before
// and for that day, and must find them only under the one that was valid at the end of the period.
// The sale itself is older than the change in both cases.
test('reports of the past use the groups and categories of that time', async () => {
  const { device, send, run, write } = await openShop();
  for (const id of ['wash', 'home']) write('categories', id, { name: id });
  for (const id of ['near', 'far']) write('party_groups', id, { name: id });
  write('items', shop.soap, { category_id: 'wash' });
  write('item_categories', 'link', { item_id: shop.soap, category_id: 'wash' });
  write('parties', shop.customer, { group_id: 'near' });
  await device.pull();
  await device.finalizer.finalizeNew(documentInput('sale'));
  vi.setSystemTime(Date.parse('2026-12-21T06:00:00Z'));
  await item(shop.soap, { category_id: 'home' })(device);
  // The item's link to its category is a record of its own, so it has to move along with the
  // item's `category_id`.
  await edit('item_categories', 'link', { category_id: 'home' })(device);
  await edit('parties', shop.customer, { group_id: 'far' })(device);
  await send();
  const names = async (id: string, params: Record<string, string>) =>
    (await run(id, params)).rows.map((row: Record<string, string>) => row.item_name ?? row.party_name);
  const [soap, asha] = [['Soap'], ['Asha']];
  for (const [date, category_id, group_id, found] of [
    ['2026-12-20', 'wash', 'near', true],
    ['2026-12-20', 'home', 'far', false],
    ['2026-12-21', 'wash', 'near', false],
    ['2026-12-21', 'home', 'far', true],
  ] as const) {
    const period = { from: '2025-04-01', to: date };
    expect([
      await names('stock_summary', { date, category_id }),
      await names('all_parties', { date, group_id }),
      await names('party_totals', { ...period, group_id }),
    ]).toEqual(found ? [soap, asha, asha] : [[], [], []]);
  }
});

// The office phone fetches its data before the counter moves the customer into the group, and
// never again. It deletes the group without knowing of this member, yet the customer must leave
// the group on the day of the deletion and not earlier.
test('a customer counts in a party group until the day on which it was deleted, even by a phone that did not know of the customer', async () => {
  const { device: counter, send, run, write, ...company } = await openShop();
  write('party_groups', 'far', { name: 'Far off' });
  const office = await openTestDevice(company, 'office01');
  // The office device signs on after `openShop` has extended the sessions, so its own needs the
  // same, or it would run out when the clock jumps ahead.
  company.store.run('UPDATE tokens SET expires_ms = ?', Number.MAX_SAFE_INTEGER);
  for (const device of [counter, office]) await device.pull();
  await edit('parties', shop.customer, { group_id: 'far' })(counter);
  await send();
  vi.setSystemTime(Date.parse('2026-12-24T06:00:00Z'));
  await office.parties.deleteGroup('far');
  await office.push();
  const inGroup = async (date: string) => (await run('all_parties', { date, group_id: 'far' })).rows.length;
  expect([await inGroup('2026-12-23'), await inGroup('2026-12-24')]).toEqual([1, 0]);
});

// The number says whose changes arrive first: 0 for the counter, which switched first, and 1 for
// the office. Both orders must lead to the same values.
test.each([
  ['the earlier', 0],
  ['the later', 1],
])(
  'two offline phones switch stock counting on and off: the last switch counts, and earlier days do not change (%s arrives first)',
  async (_, first) => {
    const { device: counter, send, figure, ...company } = await openShop();
    const place = { ...owner, branchId: shop.godownId, costPerUnit: toDecimal('60'), asOf: new Date('2026-04-01') };
    await counter.stock.recordOpeningStock({ ...place, itemId: shop.soap, qty: toDecimal('10') });
    await send();
    const office = await openTestDevice(company, 'office01');
    company.store.run('UPDATE tokens SET expires_ms = ?', Number.MAX_SAFE_INTEGER);
    for (const device of [counter, office]) await device.pull();
    // Nothing is sent between these switches, so neither phone knows what the other did. Both have
    // counting off on the 22nd, and only the office switches it on again.
    for (const [day, device, on] of [
      ['2026-12-21', counter, false],
      ['2026-12-22', office, false],
      ['2026-12-23', office, true],
    ] as const) {
      vi.setSystemTime(Date.parse(`${day}T06:00:00Z`));
      await isStock(shop.soap, on)(device);
    }
    const devices = [counter, office];
    for (const device of first === 0 ? devices : devices.reverse()) await device.push();
    const stockValues = (date: string) => figure('stock_summary', 'value', { date });
    // 10 × 60 = 600.00 before the first switch and again from the last one, with 0.00 between
    // them. If the last arrival won instead of the last switch, the counter's "off" would leave
    // the 23rd at 0.00 in the second case.
    expect([await stockValues('2026-12-20'), await stockValues('2026-12-22'), await stockValues('2026-12-23')]).toEqual(
      ['600.00', '0.00', '600.00'],
    );
  },
);

// Both bills are dated long before the supplier's number changes. The second shows the new number
// all the same, because a bill keeps the number it was saved with, and `supplierGst` prefers that
// to the one the party had on the bill's date.
test("a supplier's corrected GSTIN reaches an old bill when it is saved again, and later bills by itself", async () => {
  const { device, send, run } = await openShop();
  const { invoiceId } = await device.finalizer.finalizeNew(documentInput('purchase'));
  const gstins = async () => {
    await send();
    return (await run('gstr2', { from: '2025-06-01', to: '2025-06-30' })).rows.map(
      (row: { gstin: string }) => row.gstin,
    );
  };
  await edit('parties', shop.supplier, { gstin: '27AAPFU0939F1ZV' })(device);
  await device.finalizer.finalizeNew(documentInput('purchase'));
  expect(await gstins()).toEqual(['27ABCDE1234F1Z0', '27AAPFU0939F1ZV']);
  // The input is the same as at first, so saving alone brings in the new number.
  await device.finalizer.amendInvoice(invoiceId, documentInput('purchase'));
  expect(await gstins()).toEqual(['27AAPFU0939F1ZV', '27AAPFU0939F1ZV']);
});
